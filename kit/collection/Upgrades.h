#pragma once

#include "kit/shared/Player.h"

// The way from level to level, which is the same for cards and equipment.
namespace kit {

// 1 for an item that is not owned, because the tables start there.
int64_t ItemLevel(const Game&, Collection, Text id);
int64_t ItemCopies(const Game&, Collection, Text id);
// {"Duplicates", "Price", ...} that lead from this level to the next. Missing at the top and for an unknown id.
Node UpgradeStep(const Game&, Collection, Text id, int64_t level);
bool IsAtTopLevel(const Game&, Collection, Text id);
// {"currency", "duplicateCards"}: whether the player has enough of each.
json::object CanAffordUpgrade(const Game&, Collection, Text id);
// Pays or refuses. Answers {"NewCardLevel", "Duplicates", "Price"}.
json::object Upgrade(Game&, Collection, Text id);

} // namespace kit
