#include "kit/shared/Grant.h"

#include "kit/core/Errors.h"
#include "kit/shared/CrateContents.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Pending.h"
#include "kit/shared/Player.h"
#include "kit/shared/Rotation.h"
#include "kit/shared/Wallet.h"

#include <algorithm>

namespace kit {
namespace {

constexpr struct CollectionKeys {
    Collection collection;
    Bag Rewards::* copies;
    // Of the kit's rules.
    Text rules;
    Text granted, converted, exchanged, order, total;
} kCollections[] = {
    {Collection::Cards, &Rewards::cards, "Cards", "cards", "maxdupecardreward", "exchangecardrewards",
     "grantedCardsOrder", "totalCardCount"},
    {Collection::Equipment, &Rewards::equipment, "Equipment", "equipment", "maxdupeequipmentreward",
     "exchangeequipmentrewards", "grantedEquipmentOrder", "totalEquipmentCount"},
};

constexpr struct CosmeticKeys {
    Text kind;
    Bag Rewards::* ids;
    Text granted, total;
} kCosmetics[] = {
    {"Emotes", &Rewards::emotes, "emotes", "totalEmotes"},
    {"Portraits", &Rewards::portraits, "portraits", "totalPortraits"},
    {"HomeRunCelebrations", &Rewards::homeRuns, "homeRuns", "totalHomeRuns"},
    {"BallTrails", &Rewards::ballTrails, "ballTrails", "totalBallTrails"},
};

constexpr struct ChoiceKeys {
    std::vector<Choice> Rewards::* choices;
    Text granted;
} kChoices[] = {{&Rewards::choiceCards, "choiceCards"}, {&Rewards::choiceBats, "choiceBats"}};

// The answer has a group only if there is something in it.
void Put(json::object& answer, Text group, Text id, json::value entry)
{
    answer.emplace(group, json::object()).first->value().get_object()[id] = std::move(entry);
}

int64_t RarityOf(const Game& game, const CollectionKeys& keys, Text id)
{
    return Definitions(game, keys.collection)[id]["Rarity"].Int();
}

json::object Keep(Game&, Rewards&, const CollectionKeys&, Text id, int64_t copies, json::object& answer);

// The bar of a rarity fills with the currency that its surplus is paid in. Each full one buys a copy of one item of the
// next rarity, whose own surplus may fill the next bar.
void Exchange(Game& game, Rewards& rewards, const CollectionKeys& keys, Text source, int64_t rarity, Text currency,
              json::object& answer)
{
    const int64_t cost = game.Tuning("kitrules")[keys.rules]["ExchangeCostByRarity"].AtOrLast(rarity).Int();
    const int64_t bought = Balance(game, currency) / cost;
    if (bought == 0)
        return;
    Pay(game, {{std::string(currency), bought * cost}});
    const std::string item = DrawItem(game, keys.collection, rarity + 1);
    json::object entry = Keep(game, rewards, keys, item, bought, answer);
    entry["exchange_card"] = item;
    Put(answer, keys.exchanged, source, std::move(entry));
}

// For coins, which join the rewards' own, or for what fills an exchange bar.
void PayForSurplus(Game& game, Rewards& rewards, const CollectionKeys& keys, Text source, int64_t rarity,
                   int64_t copies, json::object& answer)
{
    const Node rates = keys.collection == Collection::Cards ? game.Tuning("cards")["DuplicateCardConversionRate"]
                                                            : game.Tuning("kitrules")["Equipment"]["SurplusRates"];
    const Bag paid = Bag(rates[rarity]) * copies;
    Put(answer, keys.converted, source, {{"reward_amount", paid}, {"count", copies}});
    for (const auto& [currency, amount] : paid) {
        if (!currency.ends_with("Exchange")) {
            rewards.currency.Add(currency, amount);
            continue;
        }
        Earn(game, {{currency, amount}});
        Exchange(game, rewards, keys, source, rarity, currency, answer);
    }
}

// Copies beyond the top level are surplus.
json::object Keep(Game& game, Rewards& rewards, const CollectionKeys& keys, Text id, int64_t copies,
                  json::object& answer)
{
    const int64_t kept = std::clamp<int64_t>(copies, 0, CopiesStillUseful(game, keys.collection, id));
    const bool isNew = Acquire(game, keys.collection, id);
    Owned(game, keys.collection)[id]["Duplicates"].Add(kept);
    if (copies > kept)
        PayForSurplus(game, rewards, keys, id, RarityOf(game, keys, id), copies - kept, answer);
    return {{"isNew", isNew}, {"count", kept}};
}

void GrantCopies(Game& game, Rewards& rewards, const CollectionKeys& keys, json::object& answer)
{
    Ids order;
    for (const auto& [id, copies] : rewards.*keys.copies) {
        Put(answer, keys.granted, id, Keep(game, rewards, keys, id, copies, answer));
        order.push_back(id);
    }

    // The best comes last.
    std::ranges::stable_sort(order, {}, [&](Text id) { return RarityOf(game, keys, id); });
    if (!order.empty())
        answer[keys.order] = ToJson(order);
    answer[keys.total] = (rewards.*keys.copies).Total();
}

// A token that no card of its rarity could use any more would wait for ever.
void TradeSurplusTokens(Game& game, Rewards& rewards, json::object& answer)
{
    for (int64_t rarity = 1; rarity <= kLegendary; ++rarity) {
        const Text token = kTokensByRarity[rarity];
        if (rewards.currency[token] <= 0)
            continue;
        int64_t room = -Balance(game, token);
        for (const Node& card : Definitions(game, Collection::Cards).Children())
            if (card["Rarity"].Int() == rarity && card["Enabled"].Bool())
                room += CopiesStillUseful(game, Collection::Cards, card.Key());
        const int64_t surplus = rewards.currency[token] - std::max<int64_t>(room, 0);
        if (surplus <= 0)
            continue;
        rewards.currency.Add(token, -surplus);
        PayForSurplus(game, rewards, kCollections[0], token, rarity, surplus, answer);
    }
}

// In place of one that the player owns comes another of its kind, or currency once he has them all.
void GrantCosmetics(Game& game, Rewards& rewards, const CosmeticKeys& keys, json::object& answer)
{
    const Edit kind = game.Kit("Cosmetics")[keys.kind];
    const auto grantIfNew = [&](Text id) {
        if (!kind["Owned"].Insert(id))
            return false;
        kind["New"].Insert(id);
        Put(answer, keys.granted, id, 1);
        return true;
    };
    int64_t owned = 0;
    for (const Bag::Entry& entry : rewards.*keys.ids)
        owned += !grantIfNew(entry.key);
    // Only now, so that none of the others comes in place of one.
    const Node rules = game.Tuning("kitrules")["Cosmetics"];
    for (const std::string& id : rules[keys.kind].Keys())
        if (owned > 0 && grantIfNew(id))
            --owned;
    rewards.currency += Bag(rules["SurplusRate"]) * owned;
    answer[keys.total] = std::ranges::distance(rewards.*keys.ids) - owned;
}

void GrantChoices(Game& game, const Rewards& rewards, const ChoiceKeys& keys, json::object& answer)
{
    for (const Choice& choice : rewards.*keys.choices) {
        Rewards pick;
        pick.*keys.choices = {choice};
        Put(answer, keys.granted, AddPending(game, PendingType::ChoiceReward, pick).id, choice);
    }
}

void GrantCounted(const Edit& owned, const Bag& counts, Text key, json::object& answer)
{
    for (const auto& [id, count] : counts) {
        owned[id].Add(count);
        Put(answer, key, id, count);
    }
}

} // namespace

json::object Grant(Game& game, Rewards rewards)
{
    if (rewards.IsEmpty())
        return {};
    OpenCrates(game, rewards);
    if (const int64_t count = rewards.bats.Take(kSeasonBat))
        rewards.bats.Add(SeasonBat(game), count);

    json::object answer{{"canShowAdBonus", rewards.canShowAdBonus}, {"totalBats", rewards.bats.Total()}};
    for (const CollectionKeys& keys : kCollections)
        GrantCopies(game, rewards, keys, answer);
    TradeSurplusTokens(game, rewards, answer);
    for (const CosmeticKeys& keys : kCosmetics)
        GrantCosmetics(game, rewards, keys, answer);
    for (const ChoiceKeys& keys : kChoices)
        GrantChoices(game, rewards, keys, answer);
    GrantCounted(game.Data("Bats")["Owned"], rewards.bats, "bats", answer);
    GrantCounted(game.Kit("Boosts")["Purchases"], rewards.boosts, "boosts", answer);
    answer["currency"] = ToJson(Earn(game, rewards.currency));

    if (rewards.salaryCapIncrease != 0) {
        game.Kit("Cards")["AdditionalSalaryCap"].Add(rewards.salaryCapIncrease);
        answer["salaryCapIncrease"] = rewards.salaryCapIncrease;
    }
    if (rewards.clubMedals != 0) {
        game.Kit("ClubMedals").Add(rewards.clubMedals);
        answer["clubmedals"] = rewards.clubMedals;
    }
    const std::pair<Text, Text> texts[] = {
        {"rewardId", rewards.rewardId}, {"crateVisualKey", rewards.crateVisualKey}, {"_reward_error", rewards.error}};
    for (const auto& [key, text] : texts)
        if (!text.empty())
            answer[key] = text;

    Announce(game, RewardsGranted{rewards});
    return answer;
}

json::object Buy(Game& game, const Bag& price, const Rewards& rewards)
{
    Pay(game, price);
    json::object answer = KeepUntilSeen(game, Grant(game, rewards));
    answer["cost"] = ToJson(price);
    return answer;
}

Rewards CosmeticRewards(Text kind, const Ids& ids)
{
    const auto keys = std::ranges::find(kCosmetics, kind, &CosmeticKeys::kind);
    if (keys == std::end(kCosmetics))
        throw Error("There are no cosmetics of the kind " + Quoted(kind));
    Rewards rewards;
    for (const std::string& id : ids)
        (rewards.*keys->ids).Add(id, 1);
    return rewards;
}

} // namespace kit
