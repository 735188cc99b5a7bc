#pragma once

#include "kit/core/Game.h"
#include "kit/shared/Player.h"
#include "kit/shared/Rewards.h"

namespace kit {

// The rarities of cards by number, as the crates' tuning names them.
constexpr Text kRarityNames[] = {"BEGINNER", "ROOKIE", "PRO", "ALLSTAR", "LEGENDARY"};

struct CrateOptions {
    // The world whose cards may come. 0 is the crate's own, or else the player's.
    int64_t division = 0;
    // More cards of the crate's lowest rarity.
    int64_t extraCards = 0;
    // Whether items that the player lacks come only now and then, or as often as any other.
    bool limitsNewCards = true;
};

// How many random cards or pieces of equipment of each rarity a crate holds at least. The leagues' bonuses, which the
// client shows beside these, come on top.
std::vector<int64_t> RandomCopiesByRarity(const Game&, Text key, Collection);
// The cards that a crate names.
Bag NamedCards(const Game&, Text key);
// The rule of the choice that a crate holds, if it holds one: {"Amount"} with {"Rarity"} for cards or {"Bats"}.
Node ChoiceIn(const Game&, Text key);
// The cards and the equipment that can come out of a crate which has no pool, as a pool's items without their odds.
json::array PossibleItems(const Game&, Text key);
// Such crates hold a legendary card at the latest every "GuaranteeLegendaryMax" times.
bool IsWildCard(const Game&, Text key);

// One card or piece of equipment of that rarity, if possible one that the player can still use.
std::string DrawItem(Game&, Collection, int64_t rarity);
// What one crate turns out to hold, with its key and look. Counts as "CratesOpened", and grants nothing.
Rewards DrawCrate(Game&, Text key, CrateOptions = {});
// Replaces the closed crates among the rewards by their contents.
void OpenCrates(Game&, Rewards&);

json::value EmptyMatchCrateSlot();

} // namespace kit
