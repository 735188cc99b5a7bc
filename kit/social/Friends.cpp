// The social network: linking the account, and the invitations and gifts that friends send each other.

#include "kit/core/Rule.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Pending.h"
#include "kit/shared/Period.h"

#include <algorithm>

namespace kit {
namespace {

constexpr Text kInvite = "Invite";
constexpr Text kGift = "Gift";

auto Social(auto& game, Text member)
{
    return game.Data("Social")[member];
}

auto HasFollowed(auto& game)
{
    return game.Kit("Friends")["HasFollowed"];
}

PendingId RewardOnce(Game& game, const Edit& isDone, PendingType type, Text reward)
{
    if (isDone.Bool(false))
        return {};
    isDone.Set(true);
    return AddPending(game, type, Rewards::FromBundle(game.Tuning("social")["Rewards"][reward]));
}

// No id takes the link away. The login token that follows the id is of no use here, and is kept nowhere.
PendingId Connect(Game& game, Text id)
{
    Social(game, "social_ids")["facebook"].Set(id);
    if (id.empty())
        return {};
    return RewardOnce(game, Social(game, "HasReceivedFacebookConnectReward"), PendingType::FacebookConnect, "Connect");
}

int64_t GiftPeriod(const Game& game)
{
    return static_cast<int64_t>(game.Tuning("social")["MinTimeBetweenGiftsInDays"].Number() * kSecondsPerDay);
}

// Where all players share their periods, a request counts as sent when its period began.
int64_t BookingTime(const Game& game)
{
    const Node reset = game.Tuning("social")["AppRequestResetStartDate"];
    const int64_t start = reset.Exists() ? reset.Date() : 0;
    return start > 0 && GiftPeriod(game) > 0 ? PeriodAround(game.Now(), start, GiftPeriod(game)).start : game.Now();
}

int64_t TimeUntilGift(const Game& game, Text target, int64_t now)
{
    const Node last = Social(game, "SentGifts")[target]["unixTime"];
    return last.Exists() ? std::max<int64_t>(last.Int() + GiftPeriod(game) - now, 0) : 0;
}

bool CanSendGift(const Game& game, Text target, int64_t now)
{
    return TimeUntilGift(game, target, now) == 0;
}

bool CanSendInvite(const Game& game, Text target)
{
    return !Social(game, "SentInvites").Has(target);
}

json::object Send(Game& game, Text network, Text kind, Text target, Text requestId)
{
    const bool isGift = kind == kGift;
    Require(isGift ? CanSendGift(game, target, game.Now()) : kind == kInvite && CanSendInvite(game, target),
            "This cannot be sent now");
    Social(game, isGift ? "SentGifts" : "SentInvites")[target].Set(
        {{"networkId", network},
         {"requestId", requestId},
         {"targetId", target},
         {"senderTeamId", game.TeamId()},
         {"unixTime", static_cast<double>(BookingTime(game))},
         {"claimed", false}});

    const Text counter = isGift ? "FriendGiftsSent" : "FriendInvitesSent";
    game.Data("User")[counter].Add(1);
    Announce(game, StatCounted{counter});
    return {{"success", true}};
}

json::object ProcessMessages(Game& game)
{
    const Ids keys = Social(game, "Messages").Keys();
    for (const std::string& key : keys)
        Social(game, "Rewards")[key].Set(Social(game, "Messages")[key].Json());
    Social(game, "Messages").Set(json::object());
    return {{"messages", ToJson(keys)}};
}

Text KindOf(const Game& game, Text key)
{
    return Social(game, "Rewards")[key]["Reason"].Text("") == kInvite ? kInvite : kGift;
}

json::object Claim(Game& game, Text key)
{
    const Edit message = Social(game, "Rewards")[key];
    Require(message.Exists(), "No such reward");
    const PendingType type = KindOf(game, key) == kInvite ? PendingType::FriendInvite : PendingType::FriendGift;
    const PendingId pending = AddPending(game, type, Rewards::FromBundle(message["Reward"]));
    message.Erase();
    return {{"PendingRewardIds", ToJson(Ids{pending.id})}};
}

std::string RewardFrom(const Game& game, Text teamId, Text socialId, Text kind)
{
    for (const Node& message : Social(game, "Rewards").Children()) {
        const std::string sender = message["NimbusSenderId"].Text("");
        if (!sender.empty() && (sender == teamId || sender == socialId) && KindOf(game, message.Key()) == kind)
            return message.Key();
    }
    return "";
}

// Only the network could tell who the player's friends are.
json::object FetchFriends(const Game& game)
{
    const json::object groups{{"facebook", json::array()}};
    return {{"FriendDoc", json::object{{"Friends", groups}}}, {"Timestamp", game.Now()}};
}

const Module<"social_manager"> kManager{
    {"has_app_request_messages", [](const Game& game) { return Social(game, "Messages").Size() > 0; }},
    {"has_app_request_rewards", [](const Game& game) { return Social(game, "Rewards").Size() > 0; }},
    {"get_app_request_reward_count", [](const Game& game) { return Social(game, "Rewards").Size(); }},
    {"get_app_request_reward_ids", [](const Game& game) { return Social(game, "Rewards").Keys(); }},
    {"get_app_request_reward", [](const Game& game, Text key) { return Social(game, "Rewards")[key]; }},
    {"get_app_request_reward_type", KindOf},
    {"get_gift_from_friend", RewardFrom},
    {"can_send_invite", CanSendInvite},
    {"can_send_gift", CanSendGift},
    {"get_time_until_next_gift_can_be_sent", TimeUntilGift},
    {"get_facebook_id", [](const Game& game) { return Social(game, "social_ids")["facebook"].Text(""); }},
    {"get_has_received_facebook_connect_reward",
     [](const Game& game) { return Social(game, "HasReceivedFacebookConnectReward").Bool(); }},
    {"get_has_received_social_follow_reward", [](const Game& game) { return HasFollowed(game).Bool(false); }},
    {"get_can_view_community_page",
     [](const Game& game) { return !game.Tuning("social")["FacebookMainPageURL"].Text("").empty(); }},
};

const Commands kCommands{
    {"ConnectFacebook", Connect},
    {"ClaimSocialFollowReward",
     [](Game& game) { return RewardOnce(game, HasFollowed(game), PendingType::SocialReward, "FirstTimeFollow"); }},
    {"SendAppRequest", Send, R"({"success": false})"},
    {"ProcessAppRequestMessages", ProcessMessages},
    {"ClaimAppRequestReward", Claim, R"({"PendingRewardIds": []})"},
    {"Debug_CreateAppRequestMessage",
     [](Game& game, Text key, const Node& message) { Social(game, "Messages")[key].Set(message.Json()); }},
};

const Requests kRequests{{"FetchFriends", FetchFriends}};

} // namespace
} // namespace kit
