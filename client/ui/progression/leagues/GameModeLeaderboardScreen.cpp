#include "client/ui/progression/leagues/GameModeLeaderboardScreen.h"

#include "client/backend_kit/Plugin.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/CalloutStateCommands.h"
#include "client/rules/core/commands/UserCommands.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/FriendList.h"
#include "client/rules/economy/PendingReward.h"
#include "client/rules/economy/SocialFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/services/logins/FacebookManager.h"
#include "client/session/GameNimbusRequests.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/startup/Localization.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/LoadingScreen.h"
#include "client/ui/framework/lists/DynamicScrollView.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/hub/CalloutManager.h"
#include "client/ui/hub/HubRewards.h"
#include "client/ui/progression/leagues/LeaderboardWidgets.h"
#include "client/ui/social/FriendLeaderboardEntry.h"
#include "client/ui/social/TextureCachingSystem.h"
#include "engine/core/RegisterClass.h"

using namespace GameServer;

REGISTER_CLASS(GameModeLeaderboardScreen);

namespace {

using Team = std::shared_ptr<MatchmakeTeamData>;
using DummyFriend = UIVisualTuning::FriendsListVisualTuning::DummyFriend;

constexpr auto kNetwork = "facebook";

Team OwnTeam(const GameServerManager::GameStateApi& gamestate)
{
    const UserFunctions user = gamestate.User();
    MatchmakeTeamInfo info{.Name = user.GetName(),
                           .Currencies = gamestate.Currency().GetCopyOfBalance(),
                           .SeasonPassPurchased = user.HasPurchasedSeasonPass(),
                           .FacebookId = gamestate.Social().GetFacebookId(),
                           .ProfilePicture = user.GetProfilePicture().second,
                           .ProfilePortrait = user.GetProfilePortrait(),
                           .FacebookName = user.GetName()};
    if (const auto club = ClubDisplay::OwnClub()) {
        info.ClanId = club->ClanId;
        info.ClanName = club->Attributes.ClanName;
        info.ClanEmblem = club->Attributes.Emblem;
    }
    return std::make_shared<MatchmakeTeamData>(MatchmakeTeamData{.id = Plugin::GetTeamId(), .playerInfo = info});
}

int64_t TrophiesOf(const Team& team)
{
    const bool isKnown = team->playerInfo && team->playerInfo->GetCurrency();
    return isKnown ? team->playerInfo->GetCurrency()->ValueOr(CurrencyType::Trophy, 0) : 0;
}

void FillFriendData(int, const Team& team, Ref<SceneObject> row)
{
    row->GetComponent<FriendLeaderboardEntry>()->SetData(*team, team->id == Plugin::GetTeamId());
}

void UnFillFriendData(int, const Team& team, Ref<SceneObject>)
{
    if (team->playerInfo)
        TextureCachingSystem::Deprioritize(team->playerInfo->FacebookId, true);
}

void AddDummyFriend(int, const DummyFriend& dummyFriend, Ref<SceneObject> row)
{
    row->GetComponent<FriendLeaderboardEntry>()->SetDummyData(dummyFriend);
}

} // namespace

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
    const std::string text = Localization::Get("FACEBOOK_CONNECTING_LOADING_TEXT");
    const Callback<> onComplete{this, &GameModeLeaderboardScreen::OnFacebookLoginComplete};
    LoadingScreen::Show(text, false);
    FacebookManager::AttemptLogin([=] { LoadingScreen::Show(text, 0.5f, onComplete, false); });
}

void GameModeLeaderboardScreen::OnFacebookLoginComplete()
{
    if (!FacebookManager::IsLoggedIn(true)) {
        OnSelectWeeklyLeaderboard();
        return GenericPopupScreen::Show("FACEBOOK_LOGIN_ERROR_TITLE", "FACEBOOK_LOGIN_ERROR_MESSAGE", false, false);
    }
    gamestate()->ExecuteCommand(CommandApi::UserCommands::SetProfilePicture{.profilePicture = "Facebook"});
    OnSelectFBLeaderboard();
    ClaimFirstPendingReward(PendingRewardType::FacebookConnect);
}

void GameModeLeaderboardScreen::UpdateFriendsList()
{
    const bool isConnected = FacebookManager::IsLoggedIn(true);
    m_connectButton->SetActive(!isConnected);
    m_dynamicFriendsList->Owner()->SetActive(!isConnected);
    if (!isConnected)
        return m_dynamicFriendsList->Populate(Tuning::uiVisual()->friendsList.dummyFriends, &AddDummyFriend);

    if (!SocialFunctions::ShouldUpdateFriendList(gamestate()->Social().GetFriendsListRefreshTimeInSeconds(),
                                                 ServerTime::UtcNow()))
        return PopulateFriendsList();
    const auto onFriends = [this](bool success, const Json& friends) {
        if (!success)
            return;
        SocialFunctions::SetFriendList(friends);
        PopulateFriendsList();
    };
    GameNimbusRequests::FetchFriends(FacebookManager::GetCurrentAccessToken(), {this, onFriends});
}

void GameModeLeaderboardScreen::PopulateFriendsList()
{
    const auto list = SocialFunctions::GetFriendList();
    if (!list || !list->Friends.Contains(kNetwork))
        return;
    std::vector<Team> teams = list->Friends.At(kNetwork);
    teams.push_back(OwnTeam(*gamestate()));
    std::ranges::stable_sort(teams, std::greater(), &TrophiesOf);
    m_dynamicFriendsList->Owner()->SetActive(true);
    m_dynamicFriendsList->Populate(std::move(teams), &FillFriendData, &UnFillFriendData);
}
