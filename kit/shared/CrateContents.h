#pragma once

#include "kit/core/Game.h"
#include "kit/shared/Rewards.h"

namespace kit {

// The rarities of cards by number, as the crates' tuning names them.
constexpr Text kRarityNames[] = {"BEGINNER", "ROOKIE", "PRO", "ALLSTAR", "LEGENDARY"};

struct CrateOptions {
    // The world whose cards may come. 0 is the crate's own, or else the player's.
    int64_t division = 0;
    // More cards of the crate's lowest rarity.
    int64_t extraCards = 0;
};

// What one crate turns out to hold, with its key and look. Counts as "CratesOpened", and grants nothing.
Rewards DrawCrate(Game&, Text key, CrateOptions = {});
// Replaces the closed crates among the rewards by their contents.
void OpenCrates(Game&, Rewards&);

json::value EmptyMatchCrateSlot();

} // namespace kit
