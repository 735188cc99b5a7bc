#pragma once

#include "kit/core/Game.h"

namespace kit {

int64_t TrophiesInWorld(const Game&, int64_t world);
// Each world gives only so many trophies, and takes only those that it gave. Answers the part of a change that fits.
int64_t TrophiesThatFit(const Game&, int64_t world, int64_t progress, int64_t change);
// Answers what really changed.
int64_t EarnTrophies(Game&, int64_t world, int64_t change);

} // namespace kit
