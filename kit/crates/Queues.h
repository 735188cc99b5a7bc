#pragma once

#include "kit/core/Game.h"

namespace kit {

// The types of the crates that come by themselves as time passes.
constexpr Text kFreeCrate = "Free";
constexpr Text kHomeRunCrate = "HomeRun";
constexpr Text kEquipmentAdCrate = "equipment_ad";

// The crate of this type that the player would open next.
std::string NextCrateOfType(const Game&, Text type);

} // namespace kit
