#include "client/ui/social/profile/FriendLeaderboardEntry.h"

#include "client/backend_kit/Plugin.h"
#include "client/common/Localization.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/SocialCommands.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/core/state/MatchmakeResultData.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/FriendList.h"
#include "client/rules/economy/SocialFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/services/Analytics.h"
#include "client/services/logins/FacebookManager.h"
#include "client/session/GameNimbusRequests.h"
#include "client/session/GameStateApi.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/lists/DynamicScrollView.h"
#include "client/ui/social/clubs/ClubEntries.h"
#include "client/ui/social/profile/PlayerNameWidget.h"
#include "client/ui/social/profile/ProfilePicture.h"
#include "client/ui/social/profile/TextureCachingSystem.h"
#include "client/ui/social/profile/UserStatsScreen.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"

using namespace GameServer;
using RewardType = SocialTuningData::RewardType;

REGISTER_CLASS(FriendLeaderboardEntry);

namespace {

using Team = std::shared_ptr<MatchmakeTeamData>;

CurrencyDict TunedReward(const SocialFunctions& social, RewardType type)
{
    const auto* reward = social.GetSocialRewardData(type);
    return reward ? reward->Currency : CurrencyDict();
}

int64_t TrophiesOf(const MatchmakeTeamData& team)
{
    return team.playerInfo && team.playerInfo->GetCurrency() ? team.playerInfo->GetCurrency()->ValueOr("Trophy", 0) : 0;
}

// The row takes the player's picture and club from where they are kept.
Team OwnTeam()
{
    const auto player = gamestate();
    const Team team = std::make_shared<MatchmakeTeamData>();
    team->id = Plugin::GetTeamId();
    MatchmakeTeamInfo& info = team->playerInfo.emplace();
    info.FacebookId = player->Social().GetFacebookId();
    info.Name = info.FacebookName = player->User().GetName();
    info.Currencies = player->Currency().GetCopyOfBalance();
    return team;
}

void ListPlaceholders(DynamicScrollView& list)
{
    list.Owner()->SetActive(true);
    list.Populate(Tuning::uiVisual()->friendsList.dummyFriends, [](int, const auto& dummy, Ref<SceneObject> row) {
        row->GetComponent<FriendLeaderboardEntry>()->SetDummyData(dummy);
    });
}

} // namespace

void FriendLeaderboardEntry::Refresh(DynamicScrollView& list, const Callback<bool>& onAnswer)
{
    if (!FacebookManager::IsLoggedIn(true))
        return ListPlaceholders(list);

    list.Owner()->SetActive(false);
    const double refreshTime = gamestate()->Social().GetFriendsListRefreshTimeInSeconds();
    if (!SocialFunctions::ShouldUpdateFriendList(refreshTime, ServerTime::UtcNow()))
        return onAnswer(true);
    GameNimbusRequests::FetchFriends(FacebookManager::GetCurrentAccessToken(), [=](bool success, const Json& friends) {
        if (success)
            Guard([&] { SocialFunctions::SetFriendList(friends); });
        onAnswer(success);
    });
}

bool FriendLeaderboardEntry::ListFriends(DynamicScrollView& list)
{
    const auto held = SocialFunctions::GetFriendList();
    const std::vector<Team>* friends = held ? held->Friends.Find("facebook") : nullptr;
    list.Owner()->SetActive(friends);
    if (!friends)
        return false;

    const Team own = OwnTeam();
    std::vector<Team> teams = *friends;
    teams.push_back(own);
    std::ranges::stable_sort(teams, std::greater(), [](const Team& team) { return TrophiesOf(*team); });
    const auto fill = [own](int, const Team& team, Ref<SceneObject> row) {
        row->GetComponent<FriendLeaderboardEntry>()->SetData(*team, team->id == own->id);
    };
    const auto unfill = [](int, const Team& team, Ref<SceneObject>) {
        if (team->playerInfo)
            TextureCachingSystem::Deprioritize(team->playerInfo->FacebookId, true);
    };
    list.Populate(std::move(teams), fill, unfill);
    return true;
}

void FriendLeaderboardEntry::SetData(const MatchmakeTeamData& friendData, bool isUser)
{
    const MatchmakeTeamInfo info = friendData.playerInfo.value_or(MatchmakeTeamInfo());
    const UserFunctions user = gamestate()->User();
    m_isUser = isUser;
    m_networkId = info.FacebookId;
    m_networkIdHashed = info.FacebookIdHashed;
    m_teamId = friendData.id;

    m_nameText->SetName(info.FacebookName, isUser && user.HasPurchasedSeasonPass());
    m_trophyText->SetText(std::to_string(TrophiesOf(friendData)));
    m_clubLogoInfo->Setup(isUser ? ClubStateData::Instance : info.ClanData());
    UpdateButtonDisplay();

    m_dummyPlayerImage->Owner()->SetActive(false);
    if (isUser) {
        const auto [type, name] = user.GetProfilePicture();
        return m_profilePicture->Setup(type, name, user.GetProfilePortrait());
    }
    m_profilePicture->OpponentSetup(gamestate(), info.FacebookId, info.FacebookName, "", info.ProfilePortrait, true);
}

void FriendLeaderboardEntry::SetDummyData(const UIVisualTuning::FriendsListVisualTuning::DummyFriend& dummy)
{
    m_isUser = false;
    m_networkId = m_networkIdHashed = m_teamId = "";
    Paint();
    m_nameText->SetName(Localization::Get("FACEBOOK_FRIEND_TITLE"), false);
    m_trophyText->SetText(std::to_string(dummy.trophies));
    m_clubLogoInfo->Setup(nullptr);
    if (dummy.image) {
        m_profilePicture->HidePictures();
        m_dummyPlayerImage->Owner()->SetActive(true);
        m_dummyPlayerImage->SetSprite(dummy.image);
    }

    const SocialFunctions social = gamestate()->Social();
    ShowButtons(dummy.isNew, dummy.sentGift, !dummy.sentGift);
    m_newFriendReward->SetPrice(TunedReward(social, RewardType::Invite), true);
    m_sendGiftText->SetPrice(TunedReward(social, RewardType::Gift), true);
    m_receivedReward->SetPrice(TunedReward(social, RewardType::Gift), true);
}

void FriendLeaderboardEntry::UpdateButtonDisplay()
{
    Paint();
    if (m_teamId.empty())
        return;
    if (m_isUser)
        return ShowButtons(false, false, false);

    const SocialFunctions social = gamestate()->Social();
    m_activeGiftRewardKey = social.GetGiftFromFriend(m_teamId, m_networkIdHashed, PendingRewardType::FriendInvite);
    const bool isNew = !m_activeGiftRewardKey.empty();
    if (!isNew)
        m_activeGiftRewardKey = social.GetGiftFromFriend(m_teamId, m_networkIdHashed, PendingRewardType::FriendGift);
    const bool hasReward = !m_activeGiftRewardKey.empty();

    ShowButtons(isNew, hasReward && !isNew, !hasReward && social.CanSendGift(m_networkIdHashed, ServerTime::UtcNow()));
    m_sendGiftText->SetPrice(TunedReward(social, RewardType::Gift), true);
    if (hasReward)
        (isNew ? m_newFriendReward : m_receivedReward)
            ->SetPrice(social.GetReward(m_activeGiftRewardKey).value_or(CurrencyDict()), true);
}

void FriendLeaderboardEntry::Paint()
{
    const auto& table = Tuning::uiVisual()->screen.leaderboard;
    const auto& colors = m_isUser ? table.userEntry : table.entry;
    m_nameText->OverrideBaseColor(colors.EntryTextColor);
    m_entryBg->SetColor(colors.EntryBgColor);
    m_trophyBg->SetColor(colors.ScoreBgColor);
    m_trophyText->SetColor(colors.ScoreTextColor);
}

void FriendLeaderboardEntry::ShowButtons(bool isNew, bool hasGift, bool canSend)
{
    for (const auto& [button, isShown] :
         {std::pair(m_newFriendDisplay, isNew), {m_receiveGiftButton, hasGift}, {m_sendGiftButton, canSend}}) {
        button->Owner()->SetActive(isShown);
        button->SetInteractable(!m_teamId.empty());
    }
}

void FriendLeaderboardEntry::OnTapUser()
{
    UserStatsScreen::Show(m_teamId);
}

void FriendLeaderboardEntry::OnSendGift()
{
    FacebookManager::FacebookSendIndividualGift({m_networkId}, {this, &FriendLeaderboardEntry::UpdateButtonDisplay});
}

void FriendLeaderboardEntry::OnClaimGift()
{
    if (m_claimingGift)
        return;
    const auto claim =
        gamestate()->ExecuteCommand(CommandApi::ClaimAppRequestReward{.rewardKey = m_activeGiftRewardKey});
    UpdateButtonDisplay();
    if (!claim)
        return;
    for (const std::string& id : claim->PendingRewardIds) {
        gamestate()->ClaimPendingReward(id);
        m_claimingGift = true;
        const auto present = [id](const std::optional<GrantedRewards>& rewards) {
            Analytics::claimPendingReward(id, rewards);
            OpenCrateScreen::ShowCurrencyPresentation(rewards);
        };
        RewardClaims::AwaitRewards("ClaimPendingReward", present, {this, [this] { m_claimingGift = false; }});
    }
}
