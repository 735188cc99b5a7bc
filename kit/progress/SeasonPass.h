#pragma once

#include "kit/core/Game.h"
#include "kit/shared/Period.h"

namespace kit {

bool AreSeasonsEnabled(const Game&);
// By the clock, whether or not the player has joined it yet.
Period CurrentSeason(const Game&);
// Pays what is still due of the season that the player was in, takes its tickets and pass, and joins the current one.
void StartSeason(Game&);

} // namespace kit
