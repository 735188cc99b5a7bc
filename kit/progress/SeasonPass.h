#pragma once

#include "kit/core/Game.h"

namespace kit {

struct Period {
    int64_t start;
    int64_t end;
};

// Of the periods that follow each other without a gap, one of which begins at the origin.
Period PeriodAround(int64_t time, int64_t origin, const Node& duration);

bool AreSeasonsEnabled(const Game&);
// By the clock, whether or not the player has joined it yet.
Period CurrentSeason(const Game&);
// Takes the tickets, the claims and the pass of the season that the player was in, and joins the current one.
void StartSeason(Game&);

} // namespace kit
