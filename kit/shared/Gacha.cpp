#include "kit/shared/Gacha.h"

#include "kit/core/Errors.h"
#include "kit/core/Rule.h"
#include "kit/shared/CrateContents.h"

#include <cmath>

namespace kit {
namespace {

constexpr std::pair<Text, Bag Rewards::*> kBagsByType[] = {
    {"Currency", &Rewards::currency},    {"Tokens", &Rewards::currency},    {"Cards", &Rewards::cards},
    {"Equipment", &Rewards::equipment},  {"Bats", &Rewards::bats},          {"Boost", &Rewards::boosts},
    {"Emote", &Rewards::emotes},         {"Portrait", &Rewards::portraits}, {"HomeRun", &Rewards::homeRuns},
    {"BallTrail", &Rewards::ballTrails},
};
constexpr std::pair<Text, int64_t Rewards::*> kNumbersByType[] = {{"SalaryCapIncrease", &Rewards::salaryCapIncrease},
                                                                  {"ClubMedals", &Rewards::clubMedals}};

// The client shows a chance to a hundredth of a per cent.
constexpr double kWeightOfCertainty = 10'000;

std::vector<Node> ActiveItems(const Node& pool, bool areGuaranteed)
{
    std::vector<Node> items = pool["items"].Children();
    std::erase_if(items, [&](const Node& item) {
        return !item["active"].Bool(true) || (item["chance"].Number() >= 1) != areGuaranteed;
    });
    return items;
}

json::object DumpPool(const Game& game, Text id)
{
    const Node pool = GachaPool(game, id);
    // The store previews every pack by its pool.
    if (!pool.Exists() && game.Tuning("crates")["Crates"].Has(id))
        return {{"pulls", 0}, {"items", PossibleItems(game, id)}};

    json::array items;
    for (const Node& item : pool["items"].Children()) {
        json::object entry = item.Json().as_object();
        entry["chance"] = item["chance"].Number();
        entry.insert({{"active", true}, {"featured", false}, {"rarity", 0}, {"group", nullptr}});
        items.push_back(std::move(entry));
    }
    return {{"pulls", pool["pulls"].Int(0)}, {"items", items}};
}

const Module<"gacha_manager"> kManager{
    {"dump_pool", DumpPool},
    {"has_pool", [](const Game& game, Text id) { return GachaPool(game, id).Exists(); }},
};

} // namespace

Node GachaPool(const Game& game, Text id)
{
    return game.Tuning("gacha")["Gacha"][id];
}

std::vector<Node> GuaranteedItems(const Node& pool)
{
    return ActiveItems(pool, true);
}

void AddGachaItem(Rewards& rewards, const Node& item, Random& random)
{
    const std::string type = item["type"].Text();
    const int64_t amount = item["amount"].Json().is_array() ? random.Between(item["amount"]) : item["amount"].Int();
    for (const auto& [name, bag] : kBagsByType)
        if (name == type)
            return (rewards.*bag).Add(item["item"].Text(), amount);
    for (const auto& [name, number] : kNumbersByType) {
        if (name == type) {
            rewards.*number += amount;
            return;
        }
    }
    throw Error(item.Path() + " has the unknown type " + Quoted(type));
}

Rewards DrawGacha(Game& game, Text id)
{
    const Node pool = GachaPool(game, id);
    Random random = game.Pool("Crates");
    Rewards rewards{.rewardId = std::string(id)};
    int64_t pulls = pool["pulls"].Int();
    for (const Node& item : GuaranteedItems(pool)) {
        AddGachaItem(rewards, item, random);
        --pulls;
    }

    const std::vector<Node> others = ActiveItems(pool, false);
    std::vector<int64_t> weights;
    for (const Node& item : others)
        weights.push_back(std::llround(item["chance"].Number() * kWeightOfCertainty));
    for (; pulls > 0 && !others.empty(); --pulls)
        AddGachaItem(rewards, others[random.WeightedIndex(weights)], random);
    return rewards;
}

} // namespace kit
