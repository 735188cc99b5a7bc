#include "kit/shared/Withheld.h"

#include "kit/shared/Pending.h"
#include "kit/shared/Player.h"

namespace kit {
namespace {

// A root has the name under which stored rewards hold that bag.
constexpr struct {
    Bag Rewards::* bag;
    Text root, table;
} kDefined[] = {
    {&Rewards::crates, "crates", "Crates"},
    {&Rewards::cards, "cards", "Cards"},
    {&Rewards::equipment, "equipment", "Equipment"},
};

void MoveItems(const Edit& from, const Edit& to, const Node& definitions, bool areKnown)
{
    for (const std::string& id : from.Keys()) {
        if (definitions.Has(id) != areKnown)
            continue;
        to[id].Set(from[id].Json());
        from[id].Erase();
    }
}

void MoveIds(const Edit& from, const Edit& to, const Node& definitions, bool areKnown)
{
    for (const std::string& id : from.Texts())
        if (definitions.Has(id) == areKnown && from.Remove(id))
            to.Insert(id);
}

} // namespace

Rewards WithholdUnknown(Game& game, Rewards rewards)
{
    for (const auto& [bag, root, table] : kDefined) {
        for (const Bag::Entry& entry : Bag(rewards.*bag))
            if (!game.Tuning(root)[table].Has(entry.key))
                game.Kit("Withheld")[root][entry.key].Add((rewards.*bag).Take(entry.key));
    }
    return rewards;
}

void SetAsideUnknown(Game& game)
{
    const Edit aside = game.Kit("SetAside");
    for (const auto& [collection, name] :
         {std::pair(Collection::Cards, "Cards"), {Collection::Equipment, "Equipment"}}) {
        const Edit owned = Owned(game, collection);
        MoveItems(aside[name], owned, Definitions(game, collection), true);
        MoveItems(owned, aside[name], Definitions(game, collection), false);
    }
    for (const Edit& kind : game.Kit("Cosmetics").Children()) {
        const Node known = game.Tuning("kitrules")["Cosmetics"][kind.Key()];
        MoveIds(aside[kind.Key()], kind["Owned"], known, true);
        MoveIds(kind["Owned"], aside[kind.Key()], known, false);
        MoveIds(kind["New"], aside[kind.Key()], known, false);
    }
}

void ReturnWithheld(Game& game)
{
    const Rewards withheld = Rewards::FromJson(game.Kit("Withheld"));
    game.Kit("Withheld").Erase();
    LeaveForHub(game, WithholdUnknown(game, withheld));
}

} // namespace kit
