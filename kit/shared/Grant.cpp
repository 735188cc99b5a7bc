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
    Bag Rewards::*copies;
    Text granted, converted, order, total;
    // Equipment has no beginners' rarity, so its numbers are one below those of the cards.
    int64_t rarityOffset;
} kCollections[] = {
    {Collection::Cards, &Rewards::cards, "cards", "maxdupecardreward", "grantedCardsOrder", "totalCardCount", 0},
    {Collection::Equipment, &Rewards::equipment, "equipment", "maxdupeequipmentreward", "grantedEquipmentOrder",
     "totalEquipmentCount", 1},
};

constexpr struct CosmeticKeys {
    Text kind;
    Bag Rewards::*ids;
    Text granted, total;
} kCosmetics[] = {
    {"Emotes", &Rewards::emotes, "emotes", "totalEmotes"},
    {"Portraits", &Rewards::portraits, "portraits", "totalPortraits"},
    {"HomeRunCelebrations", &Rewards::homeRuns, "homeRuns", "totalHomeRuns"},
    {"BallTrails", &Rewards::ballTrails, "ballTrails", "totalBallTrails"},
};

constexpr struct ChoiceKeys {
    std::vector<Choice> Rewards::*choices;
    Text granted;
} kChoices[] = {{&Rewards::choiceCards, "choiceCards"}, {&Rewards::choiceBats, "choiceBats"}};

// The answer has a group only if there is something in it.
void Put(json::object& answer, Text group, Text id, json::value entry)
{
    answer.emplace(group, json::object()).first->value().get_object()[id] = std::move(entry);
}

// Copies beyond the top level are added to the rewards' currency instead.
void GrantCopies(Game& game, Rewards& rewards, const CollectionKeys& keys, json::object& answer)
{
    const auto rarity = [&](Text id) { return Definitions(game, keys.collection)[id]["Rarity"].Int(); };
    const Node conversionRates = game.Tuning("cards")["DuplicateCardConversionRate"];

    Ids order;
    for (const auto& [id, copies] : rewards.*keys.copies) {
        const int64_t kept = std::clamp<int64_t>(copies, 0, CopiesStillUseful(game, keys.collection, id));
        const bool isNew = Acquire(game, keys.collection, id);
        Owned(game, keys.collection)[id]["Duplicates"].Add(kept);
        Put(answer, keys.granted, id, {{"isNew", isNew}, {"count", kept}});
        order.push_back(id);

        if (copies > kept) {
            const Bag paid = Bag(conversionRates[rarity(id) + keys.rarityOffset]) * (copies - kept);
            rewards.currency += paid;
            Put(answer, keys.converted, id, {{"reward_amount", paid}, {"count", copies - kept}});
        }
    }

    // The best comes last.
    std::ranges::stable_sort(order, {}, rarity);
    if (!order.empty())
        answer[keys.order] = ToJson(order);
    answer[keys.total] = (rewards.*keys.copies).Total();
}

void GrantCosmetics(Game& game, const Rewards& rewards, const CosmeticKeys& keys, json::object& answer)
{
    const Edit kind = game.Kit("Cosmetics")[keys.kind];
    for (const Bag::Entry& entry : rewards.*keys.ids) {
        if (kind["Owned"].Insert(entry.key))
            kind["New"].Insert(entry.key);
        Put(answer, keys.granted, entry.key, 1);
    }
    answer[keys.total] = std::ranges::distance(rewards.*keys.ids);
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
    if (ToJson(rewards) == ToJson(Rewards()))
        return {};
    OpenCrates(game, rewards);
    if (const int64_t count = rewards.bats.Take(kSeasonBat))
        rewards.bats.Add(SeasonBat(game), count);

    json::object answer{{"canShowAdBonus", rewards.canShowAdBonus}, {"totalBats", rewards.bats.Total()}};
    for (const CollectionKeys& keys : kCollections)
        GrantCopies(game, rewards, keys, answer);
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
    json::object answer = Grant(game, rewards);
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
