#pragma once

#include "client/Prelude.h"
#include "engine/core/Routine.h"

class MatchManager;

// Opens an at-bat: the pitcher's card rolls, then the batter's, then the jersey, and then the boosts take effect. Each
// ability that fires is presented before the next has its turn.
Routine StartAbilities(Ref<MatchManager>);
