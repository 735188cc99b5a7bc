#pragma once

#include "client/Prelude.h"

// How far a new player has come. So far only what the building of an opponent asks.
namespace Tutorial {

// 0 until the game state is ready.
int GetMatchCount();

} // namespace Tutorial
