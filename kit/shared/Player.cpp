#include "kit/shared/Player.h"

namespace kit {
namespace {

Node TuningOf(const Game& game, Collection collection)
{
    return game.Tuning(collection == Collection::Cards ? "cards" : "equipment");
}

auto OwnedIn(auto& game, Collection collection)
{
    return (collection == Collection::Cards ? game.Data("Cards") : game.Kit("Equipment"))["Owned"];
}

} // namespace

int64_t TeamLevel(const Game& game)
{
    return game.Data("Cards")["CardUpgradeProgress"]["XP"]["Level"].Int();
}

int64_t CurrentWorld(const Game& game)
{
    return game.Data("Trophies")["CurrentWorldIndex"].Int();
}

int64_t WorldOpenedBy(const Game& game, int64_t trophies)
{
    int64_t highest = 0;
    for (const Node& world : game.Tuning("world")["Worlds"].Children())
        if (world["MinTrophyCount"].Int() <= trophies)
            highest = world.Index();
    return highest;
}

int64_t GamesPlayed(const Game& game)
{
    const Node record = game.Data("MatchResult")["result"];
    return record["Wins"].Int() + record["Losses"].Int() + record["Draws"].Int();
}

bool IsEquipmentUnlocked(const Game& game)
{
    return TeamLevel(game) >= game.Tuning("kitrules")["Equipment"]["UnlockLevel"].Int();
}

bool HasCallout(const Game& game, Text flag)
{
    return game.Data("User")["CalloutState"][flag].Bool();
}

void SetCallout(Game& game, Text flag)
{
    if (!HasCallout(game, flag))
        game.Data("User")["CalloutState"][flag].Set(true);
}

Node Definitions(const Game& game, Collection collection)
{
    return TuningOf(game, collection)[collection == Collection::Cards ? "Cards" : "Equipment"];
}

Node Owned(const Game& game, Collection collection)
{
    return OwnedIn(game, collection);
}

Edit Owned(Game& game, Collection collection)
{
    return OwnedIn(game, collection);
}

Node UpgradeRequirements(const Game& game, Collection collection, Text id)
{
    return TuningOf(game, collection)["UpgradeRequirements"][Definitions(game, collection)[id]["Rarity"].Int()];
}

int64_t CopiesStillUseful(const Game& game, Collection collection, Text id)
{
    const Node item = Owned(game, collection)[id];
    const Node steps = UpgradeRequirements(game, collection, id);
    int64_t needed = 0;
    for (int64_t level = item["Level"].Int(1); level < steps.Size(); ++level)
        needed += steps[level]["Duplicates"].Int();
    return std::max<int64_t>(needed - item["Duplicates"].Int(0), 0);
}

bool Acquire(Game& game, Collection collection, Text id)
{
    const Edit item = Owned(game, collection)[id];
    if (item.Exists())
        return false;
    if (collection == Collection::Cards)
        item.Set({{"CardId", id}, {"Duplicates", 0}, {"Level", 1}, {"PlayCount", 0}, {"Viewed", 0}});
    else
        item.Set({{"Level", 1}, {"Duplicates", 0}, {"New", true}});
    return true;
}

void AcquireStarterCards(Game& game)
{
    for (const std::string& card : game.Tuning("cards")["StarterCards"].Texts())
        if (Acquire(game, Collection::Cards, card))
            Owned(game, Collection::Cards)[card]["Viewed"].Set(1);
}

} // namespace kit
