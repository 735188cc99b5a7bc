#pragma once

#include "client/rules/core/state/MessageData.h"
#include "client/ui/framework/GameMenu.h"

class DynamicImage;
class GameModeEndReward;

// The player's place and prize on a leaderboard that has closed, told by a message of the inbox. Each press of its
// button takes one step, and the first claims the message. The template EventEndPopup.
class EventEndPopup : public GamePopupBase {
public:
    // One that comes while another is shown waits for its turn. The id "debug" claims nothing.
    void SetupScreen(const GameServer::GameModeLeaderboardMessageData&);
    void OnClaimButtonPressed();
    void OnBackPressed() override;

private:
    void OnRefresh() override;

    const GameServer::GameModeLeaderboardMessageParameters& Parameters() const;
    void Begin();
    void ShowResult();
    Routine ClaimRewardsRoutine();
    Routine PresentRewards();
    Routine PresentCurrencies();
    Routine Offer();
    Routine AwaitPress(std::string labelTerm);
    void Claim();

    Ref<Text> m_titleText;
    Ref<DynamicImage> m_eventImage;
    Ref<Text> m_rankText;
    Ref<Text> m_scoreText;
    Ref<GameModeEndReward> m_reward;
    Ref<SceneObject> m_claimButton;
    Ref<Text> m_claimLabel;
    Ref<SceneObject> m_rewardsContainer;
    Ref<SceneObject> m_noRewardsText;

    // The one that shows comes first.
    std::deque<GameServer::GameModeLeaderboardMessageData> m_messages;
    // From the claim on.
    std::optional<GameServer::GrantedRewards> m_granted;
    RoutineHandle m_steps;
    bool m_claimNext = false;

    BOOST_DESCRIBE_CLASS(EventEndPopup, (GamePopupBase), (OnClaimButtonPressed), (),
                         (m_titleText, m_eventImage, m_rankText, m_scoreText, m_reward, m_claimButton, m_claimLabel,
                          m_rewardsContainer, m_noRewardsText))
};

template<class T>
class GameModeEndPopupBase : public MenuOf<T, EventEndPopup> {
public:
    static void Show(const GameServer::GameModeLeaderboardMessageData& data)
    {
        GameModeEndPopupBase::Open()->SetupScreen(data);
    }

    BOOST_DESCRIBE_CLASS(GameModeEndPopupBase, (EventEndPopup), (), (), ())
};

class GameModeEndPopup : public GameModeEndPopupBase<GameModeEndPopup> {
    BOOST_DESCRIBE_CLASS(GameModeEndPopup, (GameModeEndPopupBase), (), (), ())
};

// The big swing race's.
class MetagameEndPopup : public GameModeEndPopupBase<MetagameEndPopup> {
    BOOST_DESCRIBE_CLASS(MetagameEndPopup, (GameModeEndPopupBase), (), (), ())
};
