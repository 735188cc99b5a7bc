#include "kit/shared/Pending.h"

#include "kit/core/Errors.h"
#include "kit/core/Rule.h"
#include "kit/shared/PostQueue.h"
#include "kit/shared/Withheld.h"

#include <algorithm>

namespace kit {
namespace {

// The client finds these again in a later session: the levels' crates on the team's screen, the others at the hub.
constexpr PendingType kLastingTypes[] = {
    PendingType::XP,           PendingType::IAP,          PendingType::DailyReward,    PendingType::Support,
    PendingType::SocialReward, PendingType::ChoiceReward, PendingType::FacebookConnect};

// What is left for the hub from several sources is one entry, or whoever comes back after weeks would close a popup for
// each.
constexpr Text kWaitingCurrency = "waiting_currency";

// The look in which items are revealed that come in no crate.
constexpr Text kPlainCrate = "Free";
constexpr Bag Rewards::* kItems[] = {&Rewards::cards,  &Rewards::equipment, &Rewards::bats,     &Rewards::boosts,
                                     &Rewards::emotes, &Rewards::portraits, &Rewards::homeRuns, &Rewards::ballTrails};

// The groups of an answer that are revealed. Currency is counted in the header, and a choice is pending itself.
constexpr Text kRevealed[] = {
    "cards",     "equipment", "maxdupecardreward", "maxdupeequipmentreward", "bats", "boosts", "emotes",
    "portraits", "homeRuns",  "ballTrails"};
constexpr Text kChoices[] = {"choiceCards", "choiceBats"};

bool HasLooseItems(const Rewards& rewards)
{
    return rewards.crates.IsEmpty() &&
           std::ranges::any_of(kItems, [&](const auto items) { return !(rewards.*items).IsEmpty(); });
}

bool IsOnlyCurrency(Rewards rewards)
{
    rewards.currency = {};
    return rewards.IsEmpty();
}

bool IsRevealed(const json::object& answer)
{
    return std::ranges::any_of(kRevealed, [&](Text group) { return answer.contains(group); });
}

Node Entries(const Game& game)
{
    return game.Data("PendingRewards")["pending"];
}

int64_t CountEntries(const Game& game, int64_t typeMask)
{
    return std::ranges::count_if(Entries(game).Children(),
                                 [&](const Node& entry) { return (entry["type"].Int() & typeMask) != 0; });
}

// Two purchases of one product have the same id. Each claim takes the older.
Edit EntryOf(Game& game, Text id)
{
    for (const Edit& entry : game.Data("PendingRewards")["pending"].Children())
        if (entry["id"].Text() == id)
            return entry;
    Refuse("There is no pending reward " + Quoted(id));
}

Node TakeEntry(Game& game, Text id)
{
    const Edit entry = EntryOf(game, id);
    const Node taken(entry.Path(), entry);
    entry.Erase();
    return taken;
}

json::object Claim(Game& game, Text id)
{
    if (const Edit told = EntryOf(game, id); told.Has("answer")) {
        // It stays until the player has seen it, but is claimed only once in a session.
        told["type"].Set(static_cast<int64_t>(PendingType::NoType));
        RepeatAnswer(game, told["answer"].Json().as_object(), {"ClaimPendingReward"});
        return {{"rewardSource", told}};
    }
    const Node entry = TakeEntry(game, id);
    Enqueue(game, WithholdUnknown(game, Rewards::FromJson(entry)));
    return {{"rewardSource", entry}};
}

bool Choose(std::vector<Choice>& choices, Text chosen, Bag& won)
{
    const auto choice = std::ranges::find_if(
        choices, [&](const Choice& offer) { return offer.first == chosen || offer.second == chosen; });
    if (choice == choices.end())
        return false;
    won.Add(chosen, choice->amount);
    choices.erase(choice);
    return true;
}

json::object ClaimChoice(Game& game, Text id, Text chosen)
{
    const Node entry = TakeEntry(game, id);
    Rewards rewards = Rewards::FromJson(entry);
    Require(Choose(rewards.choiceBats, chosen, rewards.bats) || Choose(rewards.choiceCards, chosen, rewards.cards),
            "That was not offered");
    Enqueue(game, WithholdUnknown(game, rewards));
    return {{"rewardSource", entry}};
}

void ForgetDropped(Game& game, const Node& told)
{
    const json::object answer = WithoutUnknown(game, told["answer"].Json().as_object());
    if (IsRevealed(answer))
        EntryOf(game, told["id"].Text())["answer"].Set(answer);
    else
        TakeEntry(game, told["id"].Text());
}

void SettleChoice(Game& game, const Node& entry)
{
    const Rewards offered = Rewards::FromJson(entry);
    const Rewards left = WithholdUnknown(game, offered);
    if (ToJson(left) == ToJson(offered))
        return;
    TakeEntry(game, entry["id"].Text());
    LeaveForHub(game, left);
}

const Module<"pending_rewards_core"> kModule{
    {"get_values", Entries},
    {"get_count", CountEntries},
};

const Commands kCommands{
    {"ClaimPendingReward", Claim, kRefusedReward},
    {"ClaimPendingChoiceReward", ClaimChoice, kRefusedReward},
    {"ConfirmSeenReward", [](Game& game, Text receipt) { TakeEntry(game, receipt); }},
};

} // namespace

PendingId AddPending(Game& game, PendingType type, const Rewards& rewards, Text id, const json::value& iapResult)
{
    const PendingId pending{id.empty() ? game.NewId("reward") : std::string(id)};
    json::object entry = ToJson(rewards).get_object();
    entry["id"] = pending.id;
    entry["type"] = static_cast<int64_t>(type);
    // The crate whose picture stands for the entry. Without one, and without a look, nothing would be revealed.
    entry["crateKey"] = rewards.crates.IsEmpty() ? rewards.rewardId : rewards.crates.begin()->key;
    if (rewards.crateVisualKey.empty() && HasLooseItems(rewards))
        entry["crateVisualKeyOverride"] = kPlainCrate;
    entry["limitNewCards"] = true;
    entry["iapResult"] = iapResult;
    game.Data("PendingRewards")["pending"].Append(entry);
    return pending;
}

void LeaveForHub(Game& game, const Rewards& rewards)
{
    if (rewards.IsEmpty())
        return;
    if (!IsOnlyCurrency(rewards)) {
        AddPending(game, PendingType::Support, rewards);
        return;
    }
    for (const Edit& entry : game.Data("PendingRewards")["pending"].Children())
        if (entry["id"].Text() == kWaitingCurrency)
            return entry["currency"].Set(Bag(entry["currency"]) += rewards.currency);
    AddPending(game, PendingType::Support, rewards, kWaitingCurrency);
}

void SettleDropped(Game& game)
{
    for (const Node& entry : Node("pending", Entries(game)).Children()) {
        if (entry.Has("answer"))
            ForgetDropped(game, entry);
        else if ((entry["type"].Int() & static_cast<int64_t>(PendingType::ChoiceReward)) != 0)
            SettleChoice(game, entry);
    }
}

json::object KeepUntilSeen(Game& game, json::object answer)
{
    if (!IsRevealed(answer))
        return answer;
    const PendingId receipt = AddPending(game, PendingType::NoType, {});
    answer["receipt"] = receipt.id;
    json::object repeated = answer;
    for (const Text choices : kChoices)
        repeated.erase(choices);
    EntryOf(game, receipt.id)["answer"].Set(repeated);
    return answer;
}

void LeaveUnseenForHub(Game& game)
{
    for (const Edit& entry : game.Data("PendingRewards")["pending"].Children()) {
        const auto isOfType = [&](PendingType type) { return (entry["type"].Int() & static_cast<int64_t>(type)) != 0; };
        if (std::ranges::none_of(kLastingTypes, isOfType))
            entry["type"].Set(static_cast<int64_t>(PendingType::Support));
    }
    for (Rewards& rewards : TakeQueued(game, LastQueued(game))) {
        // Nobody waits for the answer any more.
        rewards.error.clear();
        LeaveForHub(game, rewards);
    }
}

} // namespace kit
