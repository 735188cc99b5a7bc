#include "kit/shared/Withheld.h"

#include "kit/shared/Pending.h"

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

// Each choice, and the bag for what is left of it.
constexpr struct {
    std::vector<Choice> Rewards::* choices;
    Bag Rewards::* picked;
    Text root, table;
} kOffered[] = {
    {&Rewards::choiceCards, &Rewards::cards, "cards", "Cards"},
    {&Rewards::choiceBats, &Rewards::bats, "bats", "BatConsumables"},
};

} // namespace

Rewards WithholdUnknown(Game& game, Rewards rewards)
{
    for (const auto& [choices, picked, root, table] : kOffered) {
        const Node known = game.Tuning(root)[table];
        std::erase_if(rewards.*choices, [&](const Choice& choice) {
            const bool isFirstKnown = known.Has(choice.first);
            if (isFirstKnown && known.Has(choice.second))
                return false;
            (rewards.*picked).Add(isFirstKnown ? choice.first : choice.second, choice.amount);
            return true;
        });
    }
    for (const auto& [bag, root, table] : kDefined) {
        for (const Bag::Entry& entry : Bag(rewards.*bag))
            if (!game.Tuning(root)[table].Has(entry.key))
                game.Kit("Withheld")[root][entry.key].Add((rewards.*bag).Take(entry.key));
    }
    return rewards;
}

void ReturnWithheld(Game& game)
{
    const Rewards withheld = Rewards::FromJson(game.Kit("Withheld"));
    game.Kit("Withheld").Erase();
    LeaveForHub(game, WithholdUnknown(game, withheld));
}

} // namespace kit
