#include "kit/social/Inbox.h"

#include "kit/core/Rule.h"
#include "kit/shared/Grant.h"
#include "kit/shared/Pending.h"
#include "kit/shared/PostQueue.h"
#include "kit/shared/Withheld.h"
#include "kit/social/CatchUp.h"
#include "kit/social/Teams.h"

#include <algorithm>

namespace kit {
namespace {

// Messages of these categories have screens of their own, and stay out of the plain inbox.
constexpr struct List {
    Text function;
    Text category;
} kLists[] = {
    {"Inbox_GetRewardMessages", "ServerRewards"},
    {"Inbox_GetTeamLeaderboardRewardMessages", "TeamLeaderboardReward"},
    {"Inbox_GetGameModeLeaderboardRewardMessages", "GameModeLeaderboardReward"},
    {"Inbox_GetMetagameLeaderboardRewardMessages", "MetagameLeaderboardReward"},
    {"Inbox_GetClanDonationMessages", "ClanDonation"},
    {"Inbox_GetClanChatMessages", "ClanChat"},
    {"Inbox_GetGlobalMessages", "Global"},
};

std::string CategoryOf(const Node& message)
{
    return message["Payload"]["Category"].Text("");
}

bool IsRead(const Node& message)
{
    return message["ReadStatus"].Bool(false);
}

// The club's board asks only for unread notices, and must go on showing those that light no badge.
bool IsPutAway(const Node& message)
{
    return IsRead(message) && CategoryOf(message) != "ClanChat";
}

// Missing once the message is read.
Node WaitingPrize(const Node& message)
{
    return IsRead(message) ? Node("no prize", nullptr) : message["Payload"]["Parameters"]["Rewards"];
}

// One past the last message, and so missing, for an unknown id.
auto MessageWithId(auto& game, Text id)
{
    const auto inbox = game.Kit("Inbox");
    int64_t index = 0;
    while (index < inbox.Size() && inbox[index]["MsgId"].Text() != id)
        ++index;
    return inbox[index];
}

// A club invites a player only once, so he must not miss it while he is away.
bool AwaitsPlayer(const Node& message)
{
    return WaitingPrize(message).Exists() || (CategoryOf(message) == "ClanInvite" && !IsRead(message));
}

void EraseMessages(Game& game, const auto& isUnwanted)
{
    const Edit inbox = game.Kit("Inbox");
    for (int64_t index = inbox.Size() - 1; index >= 0; --index)
        if (isUnwanted(inbox[index]))
            inbox[index].Erase();
}

// What awaits the player stays for ever. All else makes room in time, so that the save stays small.
void Deliver(Game& game, Text sender, Text target, json::object payload, bool isRead)
{
    const int64_t now = game.RealNow();
    EraseMessages(game,
                  [&](const Node& message) { return message["_expiresat"].Int(now) < now && !AwaitsPlayer(message); });

    payload["Timestamp"] = now;
    game.Kit("Inbox").Append({{"MsgId", game.NewId("message")},
                              {"SenderID", sender},
                              {"TargetID", target.empty() ? game.TeamId() : std::string(target)},
                              {"Payload", payload},
                              {"_expiresat", now + game.Tuning("kitrules")["Inbox"]["Lifetime"].Int()},
                              {"ReadStatus", isRead}});
}

json::array ListMessages(const Game& game, RuleName function, bool isRead)
{
    const Text category = std::ranges::find(kLists, function.name, &List::function)->category;
    json::array messages;
    for (const Node& message : game.Kit("Inbox").Children())
        if (CategoryOf(message) == category && IsPutAway(message) == isRead)
            messages.push_back(message);
    return messages;
}

json::value DescribeSender(const Game& game, Text sender)
{
    if (sender == kSystemSender)
        return nullptr;
    const Team team = TeamWithId(game, sender);
    return {{"FacebookID", team.facebookId},
            {"Name", team.name},
            {"ProfilePicture", team.picture},
            {"ProfileFrame", team.portrait},
            {"HasSeasonPass", team.hasSeasonPass}};
}

// The client reads the parameters of a plain message as a map of texts.
json::value WithTextParameters(json::value message)
{
    for (auto& parameter : message.at("Payload").at("Parameters").as_object())
        if (!parameter.value().is_string())
            parameter.value() = json::serialize(parameter.value());
    return message;
}

json::array RetrieveInbox(Game& game, bool isRead)
{
    CatchUp(game);
    json::array messages;
    for (const Node& message : game.Kit("Inbox").Children())
        if (IsRead(message) == isRead && !std::ranges::count(kLists, CategoryOf(message), &List::category))
            messages.push_back(WithTextParameters(message));
    return messages;
}

json::value FindPlainMessage(const Game& game, Text sender, Text target, Text category, std::optional<bool> isRead)
{
    const Node message = FindMessage(game, sender, target, category, isRead);
    return message.Exists() ? WithTextParameters(message) : json::value();
}

// Marks the message as read, so that its prize comes only once.
Rewards TakePrize(Game& game, Text id)
{
    const Edit message = MessageWithId(game, id);
    if (!message.Exists())
        return {};
    const Node prize = WaitingPrize(message);
    message["ReadStatus"].Set(true);
    if (!prize.Exists())
        return {};

    Rewards rewards = Rewards::FromJson(prize);
    if (const std::string crate = prize["crateKey"].Text(""); !crate.empty() && rewards.crates.IsEmpty())
        rewards.crates.Add(crate, 1);
    return WithholdUnknown(game, rewards);
}

// Does not refuse a message without a prize: the post that follows must not repeat the answer of an earlier one.
json::object ReadAndGrant(Game& game, Text id)
{
    const json::object answer = KeepUntilSeen(game, Grant(game, TakePrize(game, id)));
    RepeatAnswer(game, answer,
                 {"OpenInboxReward", "OpenLeaderboardReward", "OpenClanDonationReward", "OpenChatDonationReward"});
    return answer;
}

// If the message has a prize after all, the hub presents it.
void Dismiss(Game& game, Text id)
{
    LeaveForHub(game, TakePrize(game, id));
}

void MarkSeenInHub(Game& game, Text id)
{
    const Edit message = MessageWithId(game, id);
    Require(message.Exists(), "No such message");
    message["ReadInHub"].Set(true);
}

const Module<"inbox_manager"> kManager{
    {"IsMessageRead", [](const Game& game, Text id) { return IsRead(MessageWithId(game, id)); }},
};

const Commands kCommands{
    {"InboxReadMsg", ReadAndGrant},
    {"InboxReadMsgNoRewards", Dismiss},
    {"InboxReadMsgInHub", MarkSeenInHub},
};

const Functions kFunctions{
    {"Debug_AddMessage",
     [](Game& game, Text category, Text terms, const Node& parameters) {
         AddMessage(game, {category, parameters.Json().as_object(), terms});
     }},
    {"Inbox_FindMessage", FindPlainMessage},
    {"GetIsMessageReadInHub",
     [](const Game& game, Text id) { return MessageWithId(game, id)["ReadInHub"].Bool(false); }},
};

const PolledDocuments kDocuments{{"RetrieveInbox", RetrieveInbox}};

[[maybe_unused]] const bool kListsRegistered = [] {
    for (const List& list : kLists)
        Register(RuleKind::Function, {list.function, ListMessages});
    return true;
}();

} // namespace

void AddMessage(Game& game, const Message& message)
{
    Deliver(game, message.sender, message.target,
            {{"Category", message.category},
             {"Title", std::string(message.terms) + "_TITLE"},
             {"Body", std::string(message.terms) + "_BODY"},
             {"Parameters", message.parameters}},
            false);
}

void PostClubNotice(Game& game, const ClubNotice& notice)
{
    json::object parameters{{"FormatParams", ToJson(notice.arguments)}, {"ShowSender", true}};
    if (!notice.prize.is_null())
        parameters["Rewards"] = notice.prize;
    // Only claiming marks a notice as read, so one without a prize would light the clubs' badge for good.
    Deliver(game, notice.sender, "",
            {{"Category", "ClanChat"},
             {"ChatMessageType", notice.isAboutPass ? "SeasonPassPurchasedWidget" : ""},
             {"Message", notice.term},
             {"Parameters", parameters},
             {"ProfileData", DescribeSender(game, notice.sender)}},
            notice.prize.is_null());
}

Node FindMessage(const Game& game, Text sender, Text target, Text category, std::optional<bool> isRead)
{
    Node found("no message", nullptr);
    for (const Node& message : game.Kit("Inbox").Children())
        if (CategoryOf(message) == category && message["SenderID"].Text() == sender &&
            message["TargetID"].Text() == target && isRead.value_or(IsRead(message)) == IsRead(message))
            found = message;
    return found;
}

bool RemoveMessages(Game& game, Text category, std::optional<Text> sender)
{
    const auto matches = [&](const Node& message) {
        return CategoryOf(message) == category && (!sender || message["SenderID"].Text() == *sender);
    };
    bool anyUnread = false;
    for (const Node& message : game.Kit("Inbox").Children())
        if (matches(message) && !IsRead(message)) {
            anyUnread = true;
            LeaveForHub(game, TakePrize(game, message["MsgId"].Text()));
        }
    EraseMessages(game, matches);
    return anyUnread;
}

} // namespace kit
