#pragma once

#include "kit/core/Game.h"

namespace kit {

// The crate that the next purchase gives. None while event packs are locked.
std::optional<std::string> EventPackOnSale(const Game&);

} // namespace kit
