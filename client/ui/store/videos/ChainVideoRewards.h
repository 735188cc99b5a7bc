#pragma once

#include "client/rules/economy/LoginRewardData.h"
#include "client/ui/framework/GameMenu.h"
#include "client/ui/framework/MiniDisplayBase.h"

class CalloutItem;
class ItemPanel;
class OverrideShader;
class RewardMeterMilestone;
class TimerText;

namespace engine {
class Button;
class Slider;
class Text;
} // namespace engine

// One reward of the chain, with the button that plays its video.
class ChainVideoRewardWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetRewards(const GameServer::LoginRewardData::LoginRewards&);
    void SetClaimed(bool claimed);
    void SetEnabled(bool enabled);
    void SetPressedCallback(int index, const Callback<int>&);
    void OnClaimPressed() { m_onPressedCallback(m_buttonIndex); }

private:
    Ref<ItemPanel> m_rewardItems;
    Ref<OverrideShader> m_overrideShader;
    Ref<SceneObject> m_claimedBanner;
    Ref<Button> m_watchVideoButton;

    int m_buttonIndex = 0;
    Callback<int> m_onPressedCallback;

    BOOST_DESCRIBE_CLASS(ChainVideoRewardWidget, (Component), (OnClaimPressed), (),
                         (m_rewardItems, m_overrideShader, m_claimedBanner, m_watchVideoButton))
};

// The day's rewards that cost a video each, under the meter that they fill. Its template has the same name.
class ChainVideoRewardsPanel : public Component {
public:
    static constexpr bool kNeedsRect = true;
    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;

    // It leaves the list as it is while a video or a claim is under way.
    void Setup(const GameState& gamestate);
    void OnInfoButtonPressed();

private:
    void OnEnable() override;
    bool IsBusy() const { return m_isWatchingAd || m_isAcceptingReward; }

    void Refresh();
    void RefreshBanner(const std::string& chainId);
    void StartTimer();
    Routine ShowTimeLeft();
    Routine HideInfoLater();

    void OnAdButtonClicked(int rewardIndex);
    static void AdSuccessCallback(Ref<ChainVideoRewardsPanel>, int rewardIndex);
    static void Claim(int rewardIndex, const Callback<>& onEnd);

    Ref<ItemPanel> m_rewardsContainer;
    Ref<TimerText> m_timerText;
    Ref<RewardMeterMilestone> m_milestoneTemplate;
    Ref<Transform> m_milestoneContainer;
    Ref<Slider> m_milestoneSlider;
    Ref<CalloutItem> m_infoCallout;

    GameState m_gamestate;
    RoutineHandle m_timerRoutine;
    RoutineHandle m_videoRewardsInfoButtonCalloutRoutine;
    bool m_isWatchingAd = false;
    bool m_isAcceptingReward = false;

    BOOST_DESCRIBE_CLASS(ChainVideoRewardsPanel, (Component), (OnInfoButtonPressed), (),
                         (m_rewardsContainer, m_timerText, m_milestoneTemplate, m_milestoneContainer, m_milestoneSlider,
                          m_infoCallout))
};

// The chain by itself.
class ChainVideoRewardsScreen : public GameMenu<ChainVideoRewardsScreen> {
private:
    void OnOpen() override;
    void OnRefresh() override;

    Ref<ChainVideoRewardsPanel> m_rewardsPanel;

    BOOST_DESCRIBE_CLASS(ChainVideoRewardsScreen, (GameMenu), (), (), (m_rewardsPanel))
};

// The chain's thumbnail on the hub, while it has videos left. It leaves with the time of the next chain.
class ChainVideoRewardsMiniDisplay : public MiniDisplayBase {
public:
    bool UpdateVisuals(const GameState&, const std::string& offerId, DateTime utcNow) override;
    void OnPressed();

private:
    Ref<Text> m_chainRewardsTextTitle;
    Ref<TimerText> m_chainRewardsTextTimer;
    Ref<SceneObject> m_timerContainer;

    BOOST_DESCRIBE_CLASS(ChainVideoRewardsMiniDisplay, (MiniDisplayBase), (OnPressed), (),
                         (m_chainRewardsTextTitle, m_chainRewardsTextTimer, m_timerContainer))
};
