#include "client/rules/economy/SocialFunctions.h"

#include "client/rules/competition/TeamInfoFunctions.h"
#include "client/rules/core/Registry.h"
#include "client/rules/economy/FriendList.h"
#include "client/rules/economy/PendingReward.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/core/Engine.h"

namespace GameServer {

using Registry::social_manager;

namespace {

std::shared_ptr<const FriendList> s_friendList;

const StartupHook kReload{StartupHook::Reset, &SocialFunctions::Reload};

std::string_view RequestKind(PendingRewardType type)
{
    if (type == PendingRewardType::FriendInvite)
        return "Invite";
    return type == PendingRewardType::FriendGift ? "Gift" : "";
}

int64_t Trophies(const std::shared_ptr<MatchmakeTeamData>& team)
{
    if (!team->playerInfo || !team->playerInfo->GetCurrency())
        return 0;
    return team->playerInfo->GetCurrency()->ValueOr(CurrencyType::Trophy, 0);
}

} // namespace

std::string SocialFunctions::GetFacebookId() const
{
    return social_manager.Call("get_facebook_id").GetString();
}

bool SocialFunctions::HasReceivedFacebookConnectReward() const
{
    return social_manager.Call("get_has_received_facebook_connect_reward").GetBool();
}

bool SocialFunctions::HasReceivedSocialFollowReward() const
{
    return social_manager.Call("get_has_received_social_follow_reward").GetBool();
}

bool SocialFunctions::CanViewCommunityPage() const
{
    return social_manager.Call("get_can_view_community_page").GetBool();
}

const SocialTuningData::SocialEventMiniDisplayData* SocialFunctions::GetSocialEventMiniDisplayData() const
{
    return m_tuning->social->SocialEventMiniDisplay.get();
}

const SocialTuningData::SocialRewardData* SocialFunctions::GetSocialRewardData(SocialTuningData::RewardType type) const
{
    return m_tuning->social->Rewards.Find(EnumName(type));
}

bool SocialFunctions::HasAppRequestMessages() const
{
    return social_manager.Call("has_app_request_messages").GetBool();
}

bool SocialFunctions::HasAppRequestRewards() const
{
    return social_manager.Call("has_app_request_rewards").GetBool();
}

int SocialFunctions::GetAppRequestRewardCount() const
{
    return social_manager.Call("get_app_request_reward_count").GetInt();
}

std::vector<std::string> SocialFunctions::GetAppRequestRewardIds() const
{
    return social_manager.Call("get_app_request_reward_ids").GetTexts();
}

std::optional<CurrencyDict> SocialFunctions::GetReward(std::string_view rewardKey) const
{
    const JSONNode reward = social_manager.Call("get_app_request_reward", rewardKey).GetJSONNode()["Reward"];
    return reward.IsObject() ? std::optional(CurrencyDict::Create(reward["Currency"])) : std::nullopt;
}

PendingRewardType SocialFunctions::GetRewardType(std::string_view rewardKey) const
{
    const std::string kind = social_manager.Call("get_app_request_reward_type", rewardKey).GetString();
    return kind == "Invite" ? PendingRewardType::FriendInvite : PendingRewardType::FriendGift;
}

std::string SocialFunctions::GetGiftFromFriend(std::string_view senderTeamId, std::string_view senderFBId,
                                               PendingRewardType rewardType) const
{
    return social_manager.Call("get_gift_from_friend", senderTeamId, senderFBId, RequestKind(rewardType)).GetString();
}

std::string SocialFunctions::GenerateAppRequestKey(std::string_view requestId, std::string_view targetId)
{
    return Format("{0}_{1}", requestId, targetId);
}

bool SocialFunctions::CanSendInvite(std::string_view targetId) const
{
    return social_manager.Call("can_send_invite", targetId).GetBool();
}

bool SocialFunctions::CanSendGift(std::string_view targetId, DateTime utcNow) const
{
    return social_manager.Call("can_send_gift", targetId, utcNow.UnixSeconds()).GetBool();
}

TimeSpan SocialFunctions::GetTimeUntilNextGiftCanBeSent(std::string_view targetId, DateTime utcNow) const
{
    const Answer seconds = social_manager.Call("get_time_until_next_gift_can_be_sent", targetId, utcNow.UnixSeconds());
    return TimeSpan::FromSeconds(static_cast<double>(seconds.GetLong()));
}

TimeSpan SocialFunctions::GetAppRequestResetTimeSpan() const
{
    return TimeSpan::FromDays(m_tuning->social->MinTimeBetweenGiftsInDays);
}

void SocialFunctions::SetFriendList(const Json& friendListObject)
{
    const auto list = std::make_shared<FriendList>(ReadJson<FriendList>(friendListObject, Dialect::Plain));
    for (auto& [network, teams] : list->Friends) {
        std::erase(teams, nullptr);
        TeamInfoFunctions::UpdateLeaderboardTeamInfo(teams, true);
        SortBy(teams, Descending{&Trophies});
    }
    s_friendList = list;
}

std::shared_ptr<const FriendList> SocialFunctions::GetFriendList()
{
    return s_friendList;
}

bool SocialFunctions::ShouldUpdateFriendList(double refreshTimeInSeconds, DateTime utcNow)
{
    return !s_friendList || utcNow.UnixSeconds() - s_friendList->Timestamp > refreshTimeInSeconds;
}

void SocialFunctions::Reload()
{
    s_friendList.reset();
}

} // namespace GameServer
