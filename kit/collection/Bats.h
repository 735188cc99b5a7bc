#pragma once

#include "kit/core/Game.h"

namespace kit {

std::string ActiveBat(const Game&);
bool CanEquipSpecialBats(const Game&);
// Uses one up for a match. Answers the bat that the match gets: the default one if the player holds none of this.
std::string UseBat(Game&, Text bat);

} // namespace kit
