#include "kit/collection/Upgrades.h"

#include "kit/core/Errors.h"
#include "kit/shared/Wallet.h"

namespace kit {
namespace {

Node NextStep(const Game& game, Collection collection, Text id)
{
    return UpgradeStep(game, collection, id, ItemLevel(game, collection, id));
}

bool HasCopiesFor(const Game& game, Collection collection, Text id, const Node& step)
{
    const Node item = Owned(game, collection)[id];
    return item.Exists() && step.Exists() && item["Duplicates"].Int() >= step["Duplicates"].Int();
}

} // namespace

int64_t ItemLevel(const Game& game, Collection collection, Text id)
{
    return Owned(game, collection)[id]["Level"].Int(1);
}

int64_t ItemCopies(const Game& game, Collection collection, Text id)
{
    return Owned(game, collection)[id]["Duplicates"].Int(0);
}

Node UpgradeStep(const Game& game, Collection collection, Text id, int64_t level)
{
    const Node definition = Definitions(game, collection)[id];
    return definition.Exists() ? UpgradeRequirements(game, collection, id)[level] : definition;
}

bool IsAtTopLevel(const Game& game, Collection collection, Text id)
{
    return !NextStep(game, collection, id).Exists();
}

json::object CanAffordUpgrade(const Game& game, Collection collection, Text id)
{
    const Node step = NextStep(game, collection, id);
    const bool hasMoney = step.Exists() && CanAfford(game, Bag(step["Price"]));
    return {{"currency", hasMoney ? 1 : 0}, {"duplicateCards", HasCopiesFor(game, collection, id, step) ? 1 : 0}};
}

json::object Upgrade(Game& game, Collection collection, Text id)
{
    const Node step = NextStep(game, collection, id);
    Require(HasCopiesFor(game, collection, id, step), "The player has too few copies, or the top level is reached");
    const Bag price = Pay(game, Bag(step["Price"]));

    const Edit item = Owned(game, collection)[id];
    item["Duplicates"].Add(-step["Duplicates"].Int());
    const int64_t level = item["Level"].Add(1);
    return {{"NewCardLevel", level}, {"Duplicates", step["Duplicates"]}, {"Price", price}};
}

} // namespace kit
