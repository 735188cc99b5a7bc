#pragma once

#include "client/ui/progression/leagues/LeaderboardScreen.h"

class DynamicScrollView;

// The league of the game modes, with a third tab that ranks the player's friends by their trophies.
class GameModeLeaderboardScreen : public MenuOf<GameModeLeaderboardScreen, LeaderboardPage> {
public:
    static void Show(DisplayState initialState = DisplayState::WeeklyLeaderboard);

    void OnSelectFBLeaderboard() { SetDisplayState(DisplayState::FBLeaderboard); }
    void OnClickConnectToFacebookButton();
    void OnInviteFBFriends();

private:
    void SetDisplayState(DisplayState) override;
    void HideCallouts() override;

    void AttemptFacebookLogin();
    void OnFacebookLoginComplete();
    void UpdateFriendsList();
    void PopulateFriendsList();

    ClubDisplay::StateData m_friendsStateData;
    Ref<DynamicScrollView> m_dynamicFriendsList;
    Ref<SceneObject> m_connectButton;

    BOOST_DESCRIBE_CLASS(GameModeLeaderboardScreen, (LeaderboardPage),
                         (OnSelectFBLeaderboard, OnClickConnectToFacebookButton, OnInviteFBFriends), (),
                         (m_friendsStateData, m_dynamicFriendsList, m_connectButton))
};
