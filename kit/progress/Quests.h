#pragma once

#include "kit/core/Game.h"

namespace kit {

// Replaces the sets whose time is over, and pays what the player had earned in them but not claimed.
void UpdateQuests(Game&);

} // namespace kit
