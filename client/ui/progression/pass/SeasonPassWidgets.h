/*
 * Declares the three widgets that make up the pass's track: a reward cell, a row holding a free
 * and a premium cell, and the ticket bar. Cells and rows make no claim or purchase themselves;
 * their buttons only raise callbacks, which the owner has to connect. Setup can be called again
 * with new data to redraw the same widget.
 */
#pragma once

#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/ui/crates/progress/ProgressRewards.h"
#include "engine/math/Color.h"

namespace engine {
class Graphic;
}

// The free or the premium side of a tier: the template SeasonPassReward.
class SeasonPassRewardWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    using Reward = GameServer::SeasonPassFunctions::ProgressRewardData;

    void Setup(const PrizeDisplay::GameState&, const Reward&);
    void SetClaimed();

    // Only reports the press. The look changes when SetClaimed or a new Setup is called, so a
    // claim that fails can leave the cell as it was.
    void PressedClaimButton() { onClaimed(); }
    void PressedInspectButton();

    Callback<> onClaimed;

private:
    Ref<PrizeDisplay> m_rewardDisplay;
    Ref<SceneObject> m_locked, m_available, m_claimed;
    Ref<Button> m_inspectButton;

    // Kept from the last Setup, because the inspect button is pressed later, when the reward
    // passed in may be gone.
    PrizeDisplay::LoginRewards m_rewards;

    BOOST_DESCRIBE_CLASS(SeasonPassRewardWidget, (Component), (PressedClaimButton, PressedInspectButton), (),
                         (m_rewardDisplay, m_locked, m_available, m_claimed, m_inspectButton))
};

// One tier of the track.
class SeasonPassRowWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    using Reward = SeasonPassRewardWidget::Reward;

    // The lock is the button that skips to this tier.
    void Setup(const PrizeDisplay::GameState&, const Reward& freeReward, const Reward& premiumReward, int index,
               bool showLock);

    void PressedSkipButton() { OnSkipPressed(); }

    // Public so that the owner can connect each side's onClaimed separately and mark the right
    // cell as claimed.
    Ref<SeasonPassRewardWidget> free, premium;
    Callback<> OnSkipPressed;

private:
    Ref<Text> m_indexText;
    Ref<Graphic> m_indexBG;
    Color m_indexAvailableColor, m_indexUnavailableColor;
    Ref<SceneObject> m_lockIcon;
    Ref<Text> m_debugText;

    BOOST_DESCRIBE_CLASS(SeasonPassRowWidget, (Component), (free, premium, PressedSkipButton), (),
                         (m_indexText, m_indexBG, m_indexAvailableColor, m_indexUnavailableColor, m_lockIcon,
                          m_debugText))
};

// The tickets on the way to the next tier.
class SeasonPassProgressWidget : public RewardProgressWidget {
public:
    void SetCurrentCurrency(int64_t amount) override;
    // The gain is already in the balance.
    Sequence StartPresentCurrencyChange(int64_t startValue, int64_t endValue,
                                        std::optional<Vector3> startPosition) override;
    void UpdateProgressBar(int64_t currentValue) override;

private:
    // Writes the level and bounds inherited from RewardProgressWidget, which both winding back and
    // climbing depend on.
    void GoToLevel(int level);

    BOOST_DESCRIBE_CLASS(SeasonPassProgressWidget, (RewardProgressWidget), (), (), ())
};
