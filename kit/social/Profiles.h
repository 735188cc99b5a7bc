#pragma once

#include "kit/core/Game.h"

namespace kit {

// What a live opponent may know of the player's team.
json::object OwnProfile(const Game&);

} // namespace kit
