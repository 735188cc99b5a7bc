#include "kit/shared/CrateContents.h"

#include "kit/core/Errors.h"
#include "kit/shared/Defaults.h"
#include "kit/shared/Gacha.h"
#include "kit/shared/Notices.h"

#include <algorithm>
#include <cmath>

namespace kit {
namespace {

constexpr int64_t kRookie = 1;
constexpr int kFewItems = 3;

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

// Copies come in small stacks, each of an item that the player has, or now and then of a new one. Whoever has few gets
// new ones, or his first crates would all hold the same player.
Bag DrawCopies(Game& game, Collection collection, int64_t rarity, int64_t count, const CrateOptions& options)
{
    if (count <= 0)
        return {};
    const Node rules = game.Tuning("crates")["CrateRules"];
    const Node owned = Owned(game, collection);
    const Ids candidates = Candidates(game, collection, rarity, options.division);
    Random random = game.Pool("Crates");

    Bag copies;
    const auto has = [&](Text id) { return owned.Has(id) || copies[id] > 0; };
    while (copies.Total() < count) {
        const bool isLucky = random.Chance(rules["NewCardDropChance"].Number());
        const bool wantsNew = isLucky || std::ranges::count_if(candidates, has) < kFewItems;
        Ids choice = candidates;
        if (options.limitsNewCards)
            Prefer(choice, [&](Text id) { return wantsNew != has(id); });
        const int64_t stack = std::clamp<int64_t>(random.Pick(rules["CardChunks"].Ints()), 1, count - copies.Total());
        copies.Add(random.Pick(choice), stack);
    }
    return copies;
}

int64_t WeightOf(const Node& dropTable, int64_t rarity)
{
    for (const Node& pair : dropTable.Children())
        if (pair[1].Int() == rarity)
            return pair[0].Int();
    return 0;
}

// The weekly league raises all rarities, and the club's league some of the cards'.
double LeagueFactor(const Game& game, Collection collection, int64_t rarity)
{
    const Node crates = game.Tuning("crates");
    const double weekly = 1 + crates["LeagueCardBonus"].AtOrLast(game.Data("WeeklyLeagueIndex").Int()).Number(0);
    const int64_t clubDivision = game.Kit("Club")["Attributes"]["Division"].Int(0);
    const Node rules = crates["CrateRules"];
    const int64_t base = WeightOf(rules["DropProbabilityByRank"], rarity);
    const int64_t raised = WeightOf(rules["ClubLeagueDropSchedule"][std::to_string(clubDivision)], rarity);
    return collection == Collection::Cards && 0 < base && base < raised ? weekly * raised / base : weekly;
}

// A bonus of a fifth of a card is one card in every fifth crate, or small crates would never see it.
int64_t RoundByChance(Game& game, double count)
{
    const double whole = std::floor(count);
    return static_cast<int64_t>(whole) + (count > whole && game.Pool("Crates").Chance(count - whole));
}

Bag DrawRandomCopies(Game& game, Text key, Collection collection, const CrateOptions& options)
{
    const std::vector<int64_t> counts = RandomCopiesByRarity(game, key, collection);
    Bag copies;
    for (int64_t rarity = 0; rarity < std::ssize(counts); ++rarity) {
        const int64_t count = RoundByChance(game, counts[rarity] * LeagueFactor(game, collection, rarity));
        copies += DrawCopies(game, collection, rarity, count, options);
    }
    return copies;
}

Bag DrawExtraCards(Game& game, Text key, const CrateOptions& options)
{
    const std::vector<int64_t> counts = RandomCopiesByRarity(game, key, Collection::Cards);
    const auto lowest = std::ranges::find_if(counts, [](int64_t count) { return count > 0; });
    const int64_t rarity = lowest == counts.end() ? kRookie : lowest - counts.begin();
    return DrawCopies(game, Collection::Cards, rarity, options.extraCards, options);
}

Bag DrawChances(Random& random, const Node& chances, Text idKey)
{
    Bag won;
    for (const Node& chance : chances.Children())
        if (random.Chance(chance["Chance"].Number()))
            won.Add(chance[idKey].Text(), random.Between(chance["Grant"]));
    return won;
}

Node Template(const Game& game, Text key)
{
    return game.Tuning("crates")["Crates"][key];
}

int64_t DivisionOf(const Game& game, Text key)
{
    const int64_t own = Template(game, key)["Division"].Int(0);
    return own == 0 ? CurrentWorld(game) : own;
}

// Two bats, or two cards of a rarity, of which the player will pick one.
void AddChoice(Game& game, Text key, const CrateOptions& options, Rewards& rewards)
{
    const Node rule = ChoiceIn(game, key);
    if (!rule.Exists())
        return;
    const int64_t amount = rule["Amount"].Int();
    const bool isOfBats = rule.Has("Bats");
    Ids offered =
        isOfBats ? rule["Bats"].Texts() : Candidates(game, Collection::Cards, rule["Rarity"].Int(), options.division);
    Random random = game.Pool("Crates");
    const std::string first = random.Take(offered);
    // A player who lacks nothing else gets the last card without a question.
    if (offered.empty())
        return rewards.cards.Add(first, amount);
    (isOfBats ? rewards.choiceBats : rewards.choiceCards).push_back({first, random.Take(offered), amount});
}

Rewards DrawContents(Game& game, Text key, const CrateOptions& options)
{
    const Node contents = Template(game, key)["Rewards"];
    Random random = game.Pool("Crates");
    Rewards rewards{.currency = Bag(contents["Currency"]), .bats = Bag(contents["BatRewards"])};

    rewards.currency += Bag(contents["Tokens"]);
    for (const Node& range : contents["CurrencyRandom"].Children())
        rewards.currency.Add(range.Key(), random.Between(range));
    rewards.currency += DrawChances(random, contents["ChanceTokens"], "Token");

    rewards.cards = NamedCards(game, key);
    rewards.cards += DrawRandomCopies(game, key, Collection::Cards, options);
    rewards.cards += DrawChances(random, contents["Cards"]["ChanceCards"], "CardId");
    rewards.equipment = DrawRandomCopies(game, key, Collection::Equipment, options);
    AddChoice(game, key, options, rewards);
    return rewards;
}

void KeepLegendaryPromise(Game& game, Bag& cards, const CrateOptions& options)
{
    const Edit misses = game.Kit("CratesWithoutLegendary");
    const bool hasOne = std::ranges::any_of(cards, [&](const Bag::Entry& card) {
        return Definitions(game, Collection::Cards)[card.key]["Rarity"].Int() == kLegendary;
    });
    if (!hasOne && misses.Add(1) < game.Tuning("kitrules")["Crates"]["GuaranteeLegendaryMax"].Int())
        return;
    if (!hasOne)
        cards += DrawCopies(game, Collection::Cards, kLegendary, 1, options);
    misses.Set(0);
}

int64_t Multiplied(const Game& game, int64_t count)
{
    return std::llround(count * game.Tuning("crates")["CardMultiplier"].Number());
}

const Defaults kDefaults{R"({"KitData": {"CratesWithoutLegendary": 0}})"};

} // namespace

std::vector<int64_t> RandomCopiesByRarity(const Game& game, Text key, Collection collection)
{
    // The crates' own tuning has no place for equipment.
    if (collection == Collection::Equipment)
        return game.Tuning("kitrules")["Equipment"]["Crates"][key].Ints();

    std::vector<int64_t> counts;
    for (const Text rarity : kRarityNames)
        counts.push_back(Multiplied(game, Template(game, key)["Rewards"]["Cards"]["Random"][rarity].Int(0)));
    return counts;
}

Node ChoiceIn(const Game& game, Text key)
{
    return game.Tuning("kitrules")["Crates"]["Choices"][key];
}

Bag NamedCards(const Game& game, Text key)
{
    const bool isMultiplied = game.Tuning("crates")["ApplyCardMultiplierToCardId"].Bool();
    Bag cards;
    for (const Node& card : Template(game, key)["Rewards"]["Cards"]["ByCardId"].Children())
        cards.Add(card[0].Text(), isMultiplied ? Multiplied(game, card[1].Int()) : card[1].Int());
    return cards;
}

json::array PossibleItems(const Game& game, Text key)
{
    json::array items;
    const auto add = [&](Collection collection, Text id) {
        items.push_back({{"item", id},
                         {"type", collection == Collection::Cards ? "Cards" : "Equipment"},
                         {"rarity", Definitions(game, collection)[id]["Rarity"].Int()},
                         {"amount", 1},
                         {"active", true}});
    };
    for (const Bag::Entry& card : NamedCards(game, key))
        add(Collection::Cards, card.key);
    for (const Node& chance : Template(game, key)["Rewards"]["Cards"]["ChanceCards"].Children())
        add(Collection::Cards, chance["CardId"].Text());
    for (const Collection collection : {Collection::Cards, Collection::Equipment}) {
        const std::vector<int64_t> counts = RandomCopiesByRarity(game, key, collection);
        for (int64_t rarity = 0; rarity < std::ssize(counts); ++rarity)
            if (counts[rarity] > 0)
                for (const std::string& id : Candidates(game, collection, rarity, DivisionOf(game, key)))
                    add(collection, id);
    }
    return items;
}

bool IsWildCard(const Game& game, Text key)
{
    return game.Tuning("kitrules")["Crates"]["WildCardCrates"].Contains(key);
}

std::string DrawItem(Game& game, Collection collection, int64_t rarity)
{
    return game.Pool("Crates").Pick(Candidates(game, collection, rarity, CurrentWorld(game)));
}

Rewards DrawCrate(Game& game, Text key, CrateOptions options)
{
    const Node crate = Template(game, key);
    if (options.division == 0)
        options.division = DivisionOf(game, key);

    Rewards rewards = GachaPool(game, key).Exists() ? DrawGacha(game, key) : DrawContents(game, key, options);
    rewards.cards += DrawExtraCards(game, key, options);
    if (IsWildCard(game, key))
        KeepLegendaryPromise(game, rewards.cards, options);
    rewards.rewardId = key;
    rewards.crateVisualKey = crate["IconAsset"].Text();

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
