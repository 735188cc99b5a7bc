#pragma once

#include "kit/core/Game.h"

// What many features need to know about the player, or to mark.
namespace kit {

int64_t TeamLevel(const Game&);
int64_t CurrentWorld(const Game&);
// The highest one.
int64_t WorldOpenedBy(const Game&, int64_t trophies);
// Wins, losses and draws. Practice does not count.
int64_t GamesPlayed(const Game&);
bool IsEquipmentUnlocked(const Game&);

// An unknown flag is an error.
bool HasCallout(const Game&, Text flag);
void SetCallout(Game&, Text flag);

// Cards and equipment both have levels, and copies that pay for the next one.
enum class Collection { Cards, Equipment };

// The highest rarity of a card.
constexpr int64_t kLegendary = 4;
// Each stands for a copy of any card of that rarity. Beginners have none.
constexpr Text kTokensByRarity[] = {"", "RookieToken", "ProToken", "AllstarToken", "LegendaryToken"};

// By id: {"Rarity", "Enabled", ...}.
Node Definitions(const Game&, Collection);
// By id: {"Level", "Duplicates", ...}.
Node Owned(const Game&, Collection);
Edit Owned(Game&, Collection);
// Entry L leads from level L to the next, and the size is the top level.
Node UpgradeRequirements(const Game&, Collection, Text id);
// How many more copies the item can use on its way to the top level.
int64_t CopiesStillUseful(const Game&, Collection, Text id);
// At level 1 and without copies, unless it is owned already. Answers whether it is new.
bool Acquire(Game&, Collection, Text id);
// Those that the player lacks. They were never won, so they do not count as new.
void AcquireStarterCards(Game&);

} // namespace kit
