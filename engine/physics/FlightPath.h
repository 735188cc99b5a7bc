#pragma once

#include "engine/physics/RoundedBox.h"

#include <cstdint>
#include <optional>

namespace engine {

using PathTick = int64_t;
constexpr PathTick kPathTicksPerSecond = PathTick{1} << 30;

// A point's parabola from a launch or a bounce on. Its time is a count of ticks, and a contact is the first tick at
// which the point lies in a shape. That tick is the same however the flight is cut into steps, and so is every bit of
// what follows from it.
struct FlightPath {
    PreciseVector origin;
    PreciseVector velocity;
    double gravity = 0;

    PreciseVector PositionAt(PathTick) const;
    PreciseVector VelocityAt(PathTick) const;

    // Both search from one tick to the other, both included.
    std::optional<PathTick> FirstInside(const RoundedBox&, PathTick from, PathTick to) const;
    // Overlooks a point that leaves and is back by the last tick.
    std::optional<PathTick> FirstOutside(const RoundedBox&, PathTick from, PathTick to) const;
};

} // namespace engine
