#include "engine/physics/FlightPath.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

double ToSeconds(PathTick ticks)
{
    return static_cast<double>(ticks) / kPathTicksPerSecond;
}

// When a positive distance has shrunk to 0; infinity if never. Each form is the one that does not cancel out.
double SecondsToClose(double distance, double speed, double acceleration)
{
    const double square = speed * speed - 2 * acceleration * distance;
    if (speed < 0 && square >= 0)
        return 2 * distance / (std::sqrt(square) - speed);
    if (acceleration < 0)
        return (speed + std::sqrt(square)) / -acceleration;
    return INFINITY;
}

} // namespace

PreciseVector FlightPath::PositionAt(PathTick tick) const
{
    const double time = ToSeconds(tick);
    return origin + velocity * time - PreciseVector{0, gravity * time * time / 2, 0};
}

PreciseVector FlightPath::VelocityAt(PathTick tick) const
{
    return velocity - PreciseVector{0, gravity * ToSeconds(tick), 0};
}

// A convex shape lies wholly behind the plane that touches it at its nearest point. So it is safe to skip ahead to
// where the path meets that plane, and a few skips reach the surface.
std::optional<PathTick> FlightPath::FirstInside(const RoundedBox& shape, PathTick from, PathTick to) const
{
    for (PathTick tick = from; tick <= to;) {
        const auto [distance, normal] = shape.GapTo(PositionAt(tick));
        if (distance <= 0)
            return tick;
        const double seconds = SecondsToClose(distance, normal.Dot(VelocityAt(tick)), -gravity * normal.y);
        if (!(seconds < ToSeconds(to - tick + 1)))
            break;
        tick += std::max<PathTick>(1, static_cast<PathTick>(seconds * kPathTicksPerSecond));
    }
    return std::nullopt;
}

std::optional<PathTick> FlightPath::FirstOutside(const RoundedBox& shape, PathTick from, PathTick to) const
{
    const auto isOutside = [&](PathTick tick) { return shape.GapTo(PositionAt(tick)).distance > 0; };
    if (isOutside(from))
        return from;
    if (!isOutside(to))
        return std::nullopt;
    while (to - from > 1) {
        const PathTick middle = from + (to - from) / 2;
        (isOutside(middle) ? to : from) = middle;
    }
    return to;
}

} // namespace engine
