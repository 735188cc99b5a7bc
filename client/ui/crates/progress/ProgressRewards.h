#pragma once

#include "client/ui/crates/progress/PrizeDisplay.h"
#include "client/ui/framework/GameMenuWidget.h"
#include "engine/math/Vector.h"
#include "engine/tween/Tween.h"

namespace engine {
class Button;
class Particles;
class Slider;
} // namespace engine

class PipWidget;

// One milestone along the chain of videos: the template RewardMilestone.
class RewardMeterMilestone : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // The number is that of the videos which it takes.
    void Setup(const PrizeDisplay::GameState&, const PrizeDisplay::Prize&, bool claimed, int milestoneNumber,
               int rewardIndex, bool canClaim);
    void SetClaimedState(bool claimed);
    void OnBubblePressed();

private:
    Ref<Text> m_milestoneNumber;
    Ref<PrizeDisplay> m_prizeDisplay;
    Ref<Button> m_claimButton;
    Ref<SceneObject> m_claimedImage;
    Ref<SceneObject> m_bubbleBG;
    Ref<SceneObject> m_glowBG;

    PrizeDisplay::GameState m_gamestate;
    int m_rewardIndex = -1;
    Tween m_wobble;

    BOOST_DESCRIBE_CLASS(RewardMeterMilestone, (Component), (OnBubblePressed), (),
                         (m_milestoneNumber, m_prizeDisplay, m_claimButton, m_claimedImage, m_bubbleBG, m_glowBG))
};

// Beside the button that leads to the chain of videos: the template VideoRewardsButton.
class RewardsButton : public GameMenuWidget {
public:
    void OnClick();

    static void MarkFields(Marks<RewardsButton>&);

private:
    void OnEnable() override { ShowProgress(); }
    // The videos are watched in a popup, below which it stays on show.
    void OnRefresh() override;

    void ShowProgress();

    Ref<Text> m_rewardText;
    Ref<PipWidget> m_pip;

    BOOST_DESCRIBE_CLASS(RewardsButton, (GameMenuWidget), (OnClick), (), (m_rewardText, m_pip))
};

// The base of the meters that a currency fills, level by level.
class RewardProgressWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    virtual void SetCurrentCurrency(int64_t /*amount*/) {}
    virtual Sequence StartPresentCurrencyChange(int64_t /*startValue*/, int64_t /*endValue*/,
                                                std::optional<Vector3> /*startPosition*/)
    {
        return {};
    }
    virtual void UpdateProgressBar(int64_t /*currentValue*/) {}

    void HideEffects();
    void IncrementCurrency(double change);

    static void MarkFields(Marks<RewardProgressWidget>&);

protected:
    // An override calls it.
    void OnWake() override { HideEffects(); }
    // Ends a flight, whose icons would count on from the new amount.
    void BeginAt(int64_t amount);
    // Icons burst out of the start, or out of the meter's own, and count the meter up as they land.
    Sequence FlyIn(int64_t startValue, int64_t endValue, std::optional<Vector3> startPosition);

    Ref<Image> m_currencyImage;
    Ref<Slider> m_progressSlider;
    Ref<Text> m_totalSliderProgress;
    Ref<Text> m_sliderNextGoal;
    Ref<Particles> m_explosionParticleEffect;
    Ref<Particles> m_incrementParticleEffect;

    double m_currencyAmount = 0;
    int m_level = 0;
    int m_prevTarget = 0;
    int m_nextTarget = 0;
    int m_maxLevel = 0;

private:
    Sequence m_flight;

    BOOST_DESCRIBE_CLASS(RewardProgressWidget, (Component), (),
                         (m_currencyImage, m_progressSlider, m_totalSliderProgress, m_sliderNextGoal,
                          m_explosionParticleEffect, m_incrementParticleEffect),
                         ())
};

// One day of a track of login rewards: the template MysteryReward.
class MysteryProgressReward : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // Without a reward it shows a crate that keeps its secret.
    void Setup(int dayIndex, bool claimed, const PrizeDisplay::GameState&,
               const std::optional<PrizeDisplay::LoginRewards>& reward = {});

    Ref<Button> GetButton() const { return m_button; }
    Ref<PrizeDisplay> GetPrizeDisplay() const { return m_prizeDisplay; }

private:
    Ref<Text> m_dayText;
    Ref<Image> m_cardPackIcon;
    Ref<Image> m_checkMark;
    Ref<PrizeDisplay> m_prizeDisplay;
    Ref<Button> m_button;

    BOOST_DESCRIBE_CLASS(MysteryProgressReward, (Component), (), (),
                         (m_dayText, m_cardPackIcon, m_checkMark, m_prizeDisplay, m_button))
};
