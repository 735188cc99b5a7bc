#include "client/ui/progression/leagues/GameModeLeaderboardScreen.h"

#include "client/rules/core/commands/CalloutStateCommands.h"
#include "client/rules/core/commands/UserCommands.h"
#include "client/rules/economy/PendingReward.h"
#include "client/rules/economy/SocialFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/services/logins/FacebookManager.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/lists/DynamicScrollView.h"
#include "client/ui/hub/HubRewards.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/progression/leagues/LeaderboardWidgets.h"
#include "client/ui/social/profile/FriendLeaderboardEntry.h"
#include "engine/core/RegisterClass.h"

using namespace GameServer;

REGISTER_CLASS(GameModeLeaderboardScreen);

void GameModeLeaderboardScreen::Show(DisplayState initialState)
{
    (s_InstanceExists() ? Instance() : GetInstance())->m_initialDisplayState = initialState;
    Open();
}

void GameModeLeaderboardScreen::SetDisplayState(DisplayState display)
{
    m_friendsStateData.Show(display == DisplayState::FBLeaderboard);
    LeaderboardPage::SetDisplayState(display);
    if (display != DisplayState::FBLeaderboard)
        return;

    // Whoever has never connected is left to press the button.
    const bool hasConnected = gamestate()->Social().HasReceivedFacebookConnectReward() || FacebookManager::IsLoggedIn();
    if (hasConnected && !FacebookManager::IsLoggedIn(true))
        AttemptFacebookLogin();
    if (!gamestate()->User().GetCalloutState().value().VisitedFriendsLeaderboard)
        gamestate()->ExecuteCommand(CommandApi::CalloutState::VisitFriendsLeaderboardScreen{});
    UpdateFriendsList();
}

void GameModeLeaderboardScreen::HideCallouts()
{
    if (m_currentDisplayState == DisplayState::FBLeaderboard || !CalloutManager::FriendsLeaderboardCheck())
        LeaderboardPage::HideCallouts();
}

void GameModeLeaderboardScreen::OnClickConnectToFacebookButton()
{
    if (!FacebookManager::IsLoggedIn(true))
        AttemptFacebookLogin();
}

void GameModeLeaderboardScreen::OnInviteFBFriends()
{
    if (!FacebookManager::IsLoggedIn(true))
        return AttemptFacebookLogin();
    FacebookManager::FacebookInvite();
}

void GameModeLeaderboardScreen::AttemptFacebookLogin()
{
    FacebookManager::LoginBehindLoadingScreen({this, &GameModeLeaderboardScreen::OnFacebookLoginComplete});
}

void GameModeLeaderboardScreen::OnFacebookLoginComplete()
{
    if (!FacebookManager::IsLoggedIn(true)) {
        OnSelectWeeklyLeaderboard();
        return GenericPopupScreen::Show("FACEBOOK_LOGIN_ERROR_TITLE", "FACEBOOK_LOGIN_ERROR_MESSAGE", false, false);
    }
    // The link is what earns the reward.
    FacebookManager::AuthCallback();
    gamestate()->ExecuteCommand(CommandApi::UserCommands::SetProfilePicture{.profilePicture = "Facebook"});
    OnSelectFBLeaderboard();
    ClaimFirstPendingReward(PendingRewardType::FacebookConnect);
}

void GameModeLeaderboardScreen::UpdateFriendsList()
{
    m_connectButton->SetActive(!FacebookManager::IsLoggedIn(true));
    const auto onFriends = [this](bool success) {
        if (success)
            PopulateFriendsList();
    };
    FriendLeaderboardEntry::Refresh(*m_dynamicFriendsList, {this, onFriends});
}

void GameModeLeaderboardScreen::PopulateFriendsList()
{
    FriendLeaderboardEntry::ListFriends(*m_dynamicFriendsList);
}
