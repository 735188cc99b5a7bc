#pragma once

#include "kit/core/Game.h"

namespace kit {

bool UsesEnergy(const Game&);
// Adds the points that have come due.
void RefillEnergy(Game&);

} // namespace kit
