#include "kit/shared/CrateContents.h"

#include "kit/core/Errors.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Player.h"

#include <algorithm>

namespace kit {
namespace {

constexpr int64_t kRookie = 1;

// Narrows the candidates down, unless none would be left: a crate keeps its promise of a rarity.
template<class Test>
void Prefer(Ids& candidates, const Test& test)
{
    Ids passed;
    std::ranges::copy_if(candidates, std::back_inserter(passed), test);
    if (!passed.empty())
        candidates = std::move(passed);
}

Ids Candidates(const Game& game, Collection collection, int64_t rarity, int64_t division)
{
    const Node definitions = Definitions(game, collection);
    const Node blacklist = game.Tuning("cards")["PlayersInCrateBlacklist"];
    Ids candidates;
    for (const Node& item : definitions.Children())
        if (item["Rarity"].Int() == rarity && item["Enabled"].Bool() && !blacklist.Contains(item.Key()))
            candidates.push_back(item.Key());
    if (candidates.empty())
        throw Error(definitions.Path() + " has nothing of rarity " + std::to_string(rarity) + " for a crate");

    Prefer(candidates, [&](Text id) { return definitions[id]["Division"].Int(0) <= division; });
    Prefer(candidates, [&](Text id) { return CopiesStillUseful(game, collection, id) > 0; });
    return candidates;
}

// Copies come in small stacks, each of an item that the player has, or now and then of a new one.
Bag DrawCopies(Game& game, Collection collection, int64_t rarity, int64_t count, int64_t division)
{
    if (count <= 0)
        return {};
    const Node rules = game.Tuning("crates")["CrateRules"];
    const Node owned = Owned(game, collection);
    const Ids candidates = Candidates(game, collection, rarity, division);
    Random random = game.Pool("Crates");

    Bag copies;
    while (copies.Total() < count) {
        const bool wantsNew = random.Chance(rules["NewCardDropChance"].Number());
        Ids choice = candidates;
        Prefer(choice, [&](Text id) { return wantsNew != (owned.Has(id) || copies[id] > 0); });
        const int64_t stack = std::clamp<int64_t>(random.Pick(rules["CardChunks"].Ints()), 1, count - copies.Total());
        copies.Add(random.Pick(choice), stack);
    }
    return copies;
}

Bag DrawRandomCards(Game& game, const Node& countByRarity, CrateOptions options)
{
    Bag cards;
    for (int64_t rarity = 0; rarity < std::ssize(kRarityNames); ++rarity)
        if (const int64_t count = countByRarity[kRarityNames[rarity]].Int(0); count > 0)
            cards += DrawCopies(game, Collection::Cards, rarity, count + std::exchange(options.extraCards, 0),
                                options.division);
    return cards += DrawCopies(game, Collection::Cards, kRookie, options.extraCards, options.division);
}

Bag DrawChances(Random& random, const Node& chances, Text idKey)
{
    Bag won;
    for (const Node& chance : chances.Children())
        if (random.Chance(chance["Chance"].Number()))
            won.Add(chance[idKey].Text(), random.Between(chance["Grant"]));
    return won;
}

} // namespace

Rewards DrawCrate(Game& game, Text key, CrateOptions options)
{
    const Node crate = game.Tuning("crates")["Crates"][key];
    const Node contents = crate["Rewards"];
    Rewards rewards{.currency = Bag(contents["Currency"]),
                    .bats = Bag(contents["BatRewards"]),
                    .rewardId = std::string(key),
                    .crateVisualKey = crate["IconAsset"].Text()};
    if (options.division == 0)
        options.division = crate["Division"].Int(0);
    if (options.division == 0)
        options.division = CurrentWorld(game);
    Random random = game.Pool("Crates");

    rewards.currency += Bag(contents["Tokens"]);
    for (const Node& range : contents["CurrencyRandom"].Children())
        rewards.currency.Add(range.Key(), random.Between(range));
    rewards.currency += DrawChances(random, contents["ChanceTokens"], "Token");

    for (const Node& card : contents["Cards"]["ByCardId"].Children())
        rewards.cards.Add(card[0].Text(), card[1].Int());
    rewards.cards += DrawRandomCards(game, contents["Cards"]["Random"], options);
    rewards.cards += DrawChances(random, contents["Cards"]["ChanceCards"], "CardId");

    // The crates' own tuning has no place for equipment.
    for (const Node& count : game.Tuning("kitrules")["Equipment"]["Crates"][key].Children())
        rewards.equipment += DrawCopies(game, Collection::Equipment, count.Index(), count.Int(), options.division);

    Announce(game, StatCounted{"CratesOpened"});
    return rewards;
}

void OpenCrates(Game& game, Rewards& rewards)
{
    Rewards opened;
    for (const auto& [key, count] : std::exchange(rewards.crates, {}))
        for (int64_t i = 0; i < count; ++i)
            opened += DrawCrate(game, key);
    // In this order an id and a look that the rewards had hold against those of their crates.
    rewards = opened += rewards;
}

json::value EmptyMatchCrateSlot()
{
    return {{"UID", ""},
            {"Key", ""},
            {"PoolKey", ""},
            {"TimeStarted", 0},
            {"SecondsReduced", 0.0},
            {"ExtraCards", 0},
            {"BaseSkipCost", json::object()},
            {"BaseUnlockTime", 0},
            {"Division", 1}};
}

} // namespace kit
