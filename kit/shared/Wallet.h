#pragma once

#include "kit/core/Bag.h"
#include "kit/core/Game.h"

// The only way to change a balance. An unknown currency is an error.
namespace kit {

int64_t Balance(const Game&, Text currency);
bool CanAfford(const Game&, const Bag& price);
// Refuses if the player cannot afford it. Answers the price.
Bag Pay(Game&, const Bag& price);
// A negative amount takes away, down to 0. Answers what really changed.
Bag Earn(Game&, const Bag&);
void SetBalance(Game&, Text currency, int64_t amount);

struct TeamLevelChange {
    int64_t xpGained = 0;
    int64_t levels = 0;
    // The entry of the first level reached, or "".
    std::string pendingRewardId;
};

// Earning "XP" in any other way raises the level too; this one tells what came of it.
TeamLevelChange EarnTeamXp(Game&, int64_t xp);
// Brings the level up to the balance of "XP", with a pending entry for each level reached. It never falls.
TeamLevelChange UpdateTeamLevel(Game&);

} // namespace kit
