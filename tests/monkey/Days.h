#pragma once

#include "tests/support/GameStage.h"

// What goes on in a player's game as the monkey takes it: a cup, a hunt, a club of his own, the end of a week... The
// seeds take turns.
Player PlayerOfDay(int seed);
// Answers its name.
std::string BeginDay(GameStage&, int seed);
