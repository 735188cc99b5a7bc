// What the client is told of a crate before it is opened.

#include "kit/core/Rule.h"
#include "kit/shared/CrateContents.h"
#include "kit/shared/Gacha.h"

#include <algorithm>
#include <numeric>

namespace kit {
namespace {

std::vector<int64_t> CopiesByRarity(const Game& game, Text crate, Collection collection)
{
    std::vector<int64_t> counts = RandomCopiesByRarity(game, crate, collection);
    if (collection == Collection::Cards)
        for (const auto& [card, count] : NamedCards(game, crate))
            counts.at(Definitions(game, collection)[card]["Rarity"].Int()) += count;
    if (const Node choice = ChoiceIn(game, crate); collection == Collection::Cards && choice.Has("Rarity"))
        counts.at(choice["Rarity"].Int()) += choice["Amount"].Int();
    return counts;
}

int64_t CountCopies(const Game& game, Text crate, Collection collection)
{
    const std::vector<int64_t> counts = CopiesByRarity(game, crate, collection);
    return std::reduce(counts.begin(), counts.end());
}

int64_t CountCards(const Game& game, Text crate, bool withTokens)
{
    if (const Node pool = GachaPool(game, crate); pool.Exists())
        return pool["pulls"].Int();
    const Bag tokens(game.Tuning("crates")["Crates"][crate]["Rewards"]["Tokens"]);
    return CountCopies(game, crate, Collection::Cards) + CountCopies(game, crate, Collection::Equipment) +
           (withTokens ? tokens.Total() : 0);
}

json::object GuaranteedCards(const Game& game, Text crate)
{
    json::array rows;
    for (const Collection collection : {Collection::Cards, Collection::Equipment}) {
        const std::vector<int64_t> counts = CopiesByRarity(game, crate, collection);
        const int64_t type = collection == Collection::Cards ? 0 : 1;
        for (int64_t rarity = 0; rarity < std::ssize(counts); ++rarity)
            if (counts[rarity] > 0)
                rows.push_back({{"CardType", type}, {"Count", counts[rarity]}, {"Rarity", rarity}});
    }
    return {{"TotalCards", CountCards(game, crate, false)},
            {"TotalEquipmentCards", CountCopies(game, crate, Collection::Equipment)},
            {"Cards", rows}};
}

// Only a pool can name a piece of equipment.
json::object GuaranteedEquipment(const Game& game, Text crate)
{
    json::array pieces;
    for (const Node& item : GuaranteedItems(GachaPool(game, crate))) {
        const Node least = item["amount"].Json().is_array() ? item["amount"][0] : item["amount"];
        if (item["type"].Text() == "Equipment")
            pieces.push_back({{"EquipmentID", item["item"]}, {"Count", least.Int()}});
    }
    return {{"Equipments", pieces}};
}

bool DivisionHasRarity(const Game& game, int64_t division, Text rarity)
{
    return std::ranges::any_of(Definitions(game, Collection::Cards).Children(), [&](const Node& card) {
        return card["Enabled"].Bool() && card["Division"].Int() <= division && card["Rarity"].Int() == ParseInt(rarity);
    });
}

const Module<"crates_manager"> kManager{
    {"get_total_card_count", CountCards},
    {"get_guaranteed_cards_by_rarity", GuaranteedCards},
    {"get_guaranteed_equipments", GuaranteedEquipment},
    {"contains_card_rarity", DivisionHasRarity},
    {"crate_uses_gacha", [](const Game& game, Text crate) { return GachaPool(game, crate).Exists(); }},
    {"get_crate_bonus_type", [](const Game& game, Text crate) { return IsWildCard(game, crate) ? "WildCard" : ""; }},
    {"get_guarantee_legendary_count", [](const Game& game) { return game.Kit("CratesWithoutLegendary").Int(); }},
    {"get_guarantee_legendary_max",
     [](const Game& game) { return game.Tuning("kitrules")["Crates"]["GuaranteeLegendaryMax"].Int(); }},
};

} // namespace
} // namespace kit
