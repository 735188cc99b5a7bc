#include "engine/math/Curve.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

float Hermite(const Curve::Key& from, const Curve::Key& to, float time)
{
    if (std::isinf(from.out) || std::isinf(to.in))
        return from.value;
    const float span = to.time - from.time;
    const float t = (time - from.time) / span;
    const float rest = 1 - t;
    return from.value + (to.value - from.value) * t * t * (3 - 2 * t) + span * t * rest * (from.out * rest - to.in * t);
}

} // namespace

Curve Curve::Line(float startTime, float startValue, float endTime, float endValue)
{
    const float slope = (endValue - startValue) / (endTime - startTime);
    return {{{startTime, startValue, slope, slope}, {endTime, endValue, slope, slope}}};
}

float Curve::ValueAt(float time) const
{
    if (keys.empty())
        return 0;
    const auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
    if (next == keys.begin())
        return keys.front().value;
    if (next == keys.end())
        return keys.back().value;
    return Hermite(next[-1], *next, time);
}

} // namespace engine
