#pragma once

#include "kit/core/Game.h"
#include "kit/shared/Rewards.h"

namespace kit {

// What an item of the catalog holds, without the bonuses and the bookings of a purchase.
Rewards ProductContents(Game&, Text key);

} // namespace kit
