#pragma once

#include "kit/core/Game.h"
#include "kit/shared/Rewards.h"

namespace kit {

// Now and then lets a crate's contents be followed by the offer of one more crate for a video. The source is "Free",
// "HomeRun", "MatchWin" or "ForceMatchWin".
Rewards WithAdBonusChance(Game&, Rewards, Text source);

} // namespace kit
