#pragma once

#include "kit/core/Game.h"
#include "kit/shared/Rewards.h"

namespace kit {

// Puts the rewards into the document now. Answers the object from which the client reveals them, or {} for none.
json::object Grant(Game&, Rewards);
// Pays the price or refuses, then grants. The answer also tells the "cost", and has a receipt (Pending.h).
json::object Buy(Game&, const Bag& price, const Rewards&);

// The kind is "Emotes", "Portraits", "HomeRunCelebrations" or "BallTrails".
Rewards CosmeticRewards(Text kind, const Ids&);

} // namespace kit
