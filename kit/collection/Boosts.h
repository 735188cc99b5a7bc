#pragma once

#include "kit/core/Game.h"

namespace kit {

bool IsBoostEnabled(const Game&, Text boost);

} // namespace kit
