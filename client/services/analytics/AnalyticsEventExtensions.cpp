#include "client/services/analytics/AnalyticsEventExtensions.h"

#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/services/analytics/Reports.h"

DictionaryAddParameter&
AnalyticsEventExtensions::AddTransactionsForGrantedRewards(DictionaryAddParameter& record,
                                                           const GameServer::GrantedRewards& rewards)
{
    const auto& gamestate = Reports::Gamestate();
    const auto addEachOnce = [&](std::string_view type, int total, const std::vector<std::string>& ids) {
        if (total > 0)
            for (const std::string& id : ids)
                record.AddTransaction(type, id, 1, 1);
    };

    if (rewards.totalBats > 0)
        for (const auto& [id, count] : rewards.bats)
            record.AddTransaction("bat", id, count, gamestate.Bats().GetBatCount(id));
    addEachOnce("emote", rewards.totalEmotes, rewards.emotes);
    if (rewards.totalCardCount > 0)
        for (const auto& card : rewards.cards)
            record.AddTransaction("card", card.id, card.count, gamestate.Cards().GetCardDuplicateCount(card.id));
    addEachOnce("portrait", rewards.totalPortraits, rewards.portraits);
    addEachOnce("home_run", rewards.totalHomeRuns, rewards.homeRuns);
    if (rewards.salaryCapIncrease > 0)
        record.AddTransaction("salary_cap_increase", "", rewards.salaryCapIncrease, gamestate.Cards().GetSalaryCap());
    for (const auto& [key, amount] : rewards.currency)
        if (amount > 0)
            record.AddTransaction("currency", key, amount, gamestate.Currency().GetBalance(key));
    return record;
}
