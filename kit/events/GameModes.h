#pragma once

#include "kit/core/Game.h"

namespace kit {

// For a video: one more entry into the running game mode. Refuses if that mode does not run or allows no more.
void GrantVideoEntry(Game&, Text modeKey);

} // namespace kit
