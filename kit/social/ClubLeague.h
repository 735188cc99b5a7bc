#pragma once

#include "kit/core/Game.h"

// Clubs compete for a week with the medals that their members win. In every division the rivals are the made-up clubs,
// playing at that division's strength.
namespace kit {

// Moves the player's club up or down, and starts its medals anew.
void CloseFinishedClubWeek(Game&);

} // namespace kit
