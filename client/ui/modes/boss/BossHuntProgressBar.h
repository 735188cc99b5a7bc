#pragma once

#include "client/rules/competition/BossHunt.h"
#include "engine/core/Component.h"

class ItemPanel;
class ProgressSlider;

namespace engine {
class Image;
class Text;
} // namespace engine

// A crate above the bar. A tap shows what it may hold.
class BossHuntRewardItemWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // Hidden, shown, and shown with a glow because the running animation has passed it.
    enum class State { CLAIMED, UNCLAIMED, REWARDED };

    void SetReward(const std::string& rewardId);
    State GetState() const { return m_currentState; }
    void SetState(State);
    void OnClick();

    Ref<Image> rewardImage, glowImage;
    // Its place: the share of the health that must be gone.
    float progressValue = 0;

private:
    std::string m_rewardId;
    State m_currentState = State::UNCLAIMED;

    BOOST_DESCRIBE_CLASS(BossHuntRewardItemWidget, (Component), (rewardImage, glowImage, OnClick), (), ())
};

// The crates along a bar that is as wide as their parent.
class BossHuntRewardListLayoutWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Populate(const std::string& eventId, const std::string& eventKey, const std::string& difficulty,
                  bool isClanEvent);
    // Shows those that lie ahead.
    void UpdateCardStates(float progressValue);
    // Shows those of that boss which the player has yet to claim.
    void UpdateClanCardStates(int currentBarIndex);
    // One step of an animation.
    void LightPassedCards(float progressValue);

    Ref<ItemPanel> itemPanel;

private:
    // From left to right.
    std::vector<Ref<BossHuntRewardItemWidget>> m_itemWidgets;

    BOOST_DESCRIBE_CLASS(BossHuntRewardListLayoutWidget, (Component), (itemPanel), (), ())
};

// It fills as the boss loses health.
class BossHuntProgressBarWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // The index is that of a club's boss in its series, or -1.
    void Setup(const std::string& eventKey, const std::string& eventId, bool isClanEvent, int index);
    void SetProgress(int currentHealth, int totalHealth, bool isClanEvent);
    // Answers its seconds. Meanwhile the text counts the health that is gone.
    float AnimateProgress(int newHealth);

    Ref<BossHuntRewardListLayoutWidget> rewardsList;
    Ref<ProgressSlider> healthProgressBar;
    Ref<Text> healthProgressText;

private:
    int m_totalBossHealth = 0;
    int m_currentBarIndex = -1;

    BOOST_DESCRIBE_CLASS(BossHuntProgressBarWidget, (Component), (rewardsList, healthProgressBar, healthProgressText),
                         (), ())
};

// The player's claims count through the club's whole series, the first boss first.
int ClaimedRewardsOfBoss(int64_t claimed, int bossIndex, int rewardsPerBoss);
