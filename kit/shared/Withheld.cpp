#include "kit/shared/Withheld.h"

#include "kit/shared/Pending.h"
#include "kit/shared/Rotation.h"

namespace kit {
namespace {

struct Kind {
    // Under which stored rewards and answers hold that bag.
    Text key;
    Bag Rewards::* bag;
    // Where the tuning defines what may be in it.
    Text root, table, part = "";
};

constexpr Kind kDefined[] = {
    {"crates", &Rewards::crates, "crates", "Crates"},
    {"cards", &Rewards::cards, "cards", "Cards"},
    {"equipment", &Rewards::equipment, "equipment", "Equipment"},
    {"bats", &Rewards::bats, "bats", "BatConsumables"},
    {"boosts", &Rewards::boosts, "boosts", "Boosts"},
    {"emotes", &Rewards::emotes, "kitrules", "Cosmetics", "Emotes"},
    {"portraits", &Rewards::portraits, "kitrules", "Cosmetics", "Portraits"},
    {"homeRuns", &Rewards::homeRuns, "kitrules", "Cosmetics", "HomeRunCelebrations"},
    {"ballTrails", &Rewards::ballTrails, "kitrules", "Cosmetics", "BallTrails"},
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

bool IsKnown(const Game& game, const Kind& kind, Text id)
{
    const Node table = game.Tuning(kind.root)[kind.table];
    return (kind.part.empty() ? table : table[kind.part]).Has(id) || id == kSeasonBat;
}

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
    for (const Kind& kind : kDefined) {
        Bag& bag = rewards.*kind.bag;
        for (const Bag::Entry& entry : Bag(bag))
            if (!IsKnown(game, kind, entry.key))
                game.Kit("Withheld")[kind.key][entry.key].Add(bag.Take(entry.key));
    }
    return rewards;
}

json::object WithoutUnknown(const Game& game, json::object answer)
{
    for (const Kind& kind : kDefined) {
        if (!answer.contains(kind.key))
            continue;
        json::object& granted = answer[kind.key].as_object();
        for (const auto& item : json::object(granted))
            if (!IsKnown(game, kind, item.key()))
                granted.erase(item.key());
        if (granted.empty())
            answer.erase(kind.key);
    }
    return answer;
}

void ReturnWithheld(Game& game)
{
    const Rewards withheld = Rewards::FromJson(game.Kit("Withheld"));
    game.Kit("Withheld").Erase();
    LeaveForHub(game, WithholdUnknown(game, withheld));
}

} // namespace kit
