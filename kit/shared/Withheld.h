#pragma once

#include "kit/core/Game.h"
#include "kit/shared/Rewards.h"

// Rewards and belongings may stay in a save for longer than in the tuning.
namespace kit {

// For rewards that were read from the save. What the tuning no longer knows is taken out of them, and kept.
Rewards WithholdUnknown(Game&, Rewards);
// The player's cards, equipment and looks that the tuning no longer knows wait as they are, and come back once it does.
void SetAsideUnknown(Game&);
// Leaves for the hub what the tuning knows again.
void ReturnWithheld(Game&);

} // namespace kit
