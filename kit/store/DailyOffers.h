#pragma once

#include "kit/core/Game.h"

namespace kit {

// Whether a bought offer that pays each day is running.
bool HasDailyOffer(const Game&);

} // namespace kit
