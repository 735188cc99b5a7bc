#pragma once

#include "kit/core/Bag.h"
#include "kit/core/Game.h"

// What the store's quantity options cost. An unknown id or option is refused.
namespace kit {

Bag BatPrice(const Game&, Text bat, int64_t option);
Bag EquipmentPrice(const Game&, Text item, int64_t option);

} // namespace kit
