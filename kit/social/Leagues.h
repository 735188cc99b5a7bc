#pragma once

#include "kit/core/Game.h"

// The weekly league and the boards of the game modes and the race. A round in which the player did not score brings no
// prize and costs no division.
namespace kit {

// Moves the player up or down and sends the prize, once for each round that is over.
void CloseFinishedBoards(Game&);

} // namespace kit
