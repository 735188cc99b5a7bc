#pragma once

#include "kit/core/Game.h"
#include "kit/shared/Rewards.h"

// Rewards may wait in a save for longer than their items stay in the tuning.
namespace kit {

// For rewards that were read from the save. What the tuning no longer knows is taken out of them, and kept. Of a choice
// that has lost an option, the other is given.
Rewards WithholdUnknown(Game&, Rewards);
// For an answer of Grant. What it tells of is in the save, and stays there.
json::object WithoutUnknown(const Game&, json::object answer);
// Leaves for the hub what the tuning knows again.
void ReturnWithheld(Game&);

} // namespace kit
