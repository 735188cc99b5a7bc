/*
 * Builds and finishes the records that the reports of Analytics share. The Record functions are
 * the outer layer: they take a record or its parts, add costs or rewards and send it, with a Guard
 * around whatever asks the rules. Beneath them, AddCost, AddIncome, toParams and collectEarnings
 * turn currencies and rewards into transactions, each with a balance read through Gamestate().
 * This lower layer lets errors through, so a caller that uses it directly needs its own Guard.
 */
#include "client/services/analytics/Reports.h"

#include "client/rules/core/Registry.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/BoostFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/services/analytics/AnalyticsEventExtensions.h"

namespace Reports {

void Record(Text name, Text instance, Parameters parameters)
{
    Entry(name, instance, std::move(parameters)).Record();
}

void RecordCost(Entry record, const Currency& cost)
{
    Guard([&] { AddCost(record, cost).Record(); });
}

// Missing rewards leave out the transactions but do not stop the record.
void RecordGrant(Entry record, const Rewards& rewards)
{
    Guard([&] {
        if (rewards)
            AnalyticsEventExtensions::AddTransactionsForGrantedRewards(record, *rewards);
        record.Record();
    });
}

void RecordEarnings(const Rewards& rewards, Text attributionId, const Parameters& parameters, const Currency& cost)
{
    Guard([&] { AddCost(collectEarnings(rewards, attributionId).AddParameters(parameters), cost).Record(); });
}

const GameServerManager::GameStateApi& Gamestate()
{
    // Also while the game boots anew, when a payment may still come through.
    if (!GameServerManager::Instance() || GameServer::Registry::registry == QSDK::QSDKObject())
        throw Error("A report asks for the game state before there is one");
    return *GameServerManager::GetGameStateApi();
}

// A cost is an income with its sign turned, so a price of 50 is written as -50.
Entry& AddCost(Entry& record, const Currency& cost)
{
    return AddIncome(record, cost * -1);
}

// The game state is asked per currency, inside the loop. An empty currency therefore adds nothing
// and does not throw, even before there is a game state.
Entry& AddIncome(Entry& record, const Currency& income)
{
    for (const auto& [key, amount] : income)
        record.AddTransaction("currency", key, amount, Gamestate().Currency().GetBalance(key));
    return record;
}

Entry& toParams(Entry& record, const Rewards& rewards)
{
    // This comes before Gamestate(), so a report without rewards also works while there is no game
    // state.
    if (!rewards)
        return record;
    const auto& gamestate = Gamestate();
    for (const auto& card : rewards->cards)
        record.AddTransaction("card", card.id, card.count, gamestate.Cards().GetCardDuplicateCount(card.id));
    for (const auto& [id, count] : rewards->bats)
        record.AddTransaction("bat", id, count, gamestate.Bats().GetBatCount(id));
    for (const auto& [id, count] : rewards->boosts)
        record.AddTransaction("boost", id, count, gamestate.Boosts().GetBoostPurchases(id));
    for (const auto& item : rewards->equipment)
        record.AddTransaction("equipment", item.id, item.count,
                              gamestate.Equipment().GetCardLevelProgress(item.id).duplicates);
    AddIncome(record, rewards->currency);
    // The prefix is put on the transaction's key alone; the balance is looked up under the plain
    // currency key.
    for (const auto& [key, amount] : rewards->totalExchangeRewards)
        record.AddTransaction("rarity_exchange", "rarity_exchange_" + key, amount,
                              gamestate.Currency().GetBalance(key));
    if (!rewards->rewardId.empty())
        record.AddParameter("reward_id", rewards->rewardId);
    return record;
}

// The record's id is chosen in order: "null" when there are no rewards, even if an attribution id
// was given, then the attribution id, and last the id inside the rewards.
Entry collectEarnings(const Rewards& rewards, Text attributionId)
{
    if (!rewards)
        return Entry::CollectEarnings("null");
    Entry record = Entry::CollectEarnings(attributionId.empty() ? rewards->rewardId : attributionId);
    return toParams(record, rewards);
}

} // namespace Reports
