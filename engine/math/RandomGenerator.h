#pragma once

#include "engine/math/Quaternion.h"

#include <cstdint>

namespace engine {

// The general generator, for looks and effects; the rules draw from their own. A seed gives the same numbers on every
// machine. A copy is a saved state: assign it back to go on from there.
class RandomGenerator {
public:
    explicit RandomGenerator(int32_t seed = 0)
        : m_state(static_cast<uint32_t>(seed))
    {}

    // From `from` up or down to `to`, without `to`; `from` when they are equal.
    int Integer(int from, int to);
    // Both of these include both ends.
    float Value();
    float Between(float from, float to);

    Vector2 PointInCircle();
    Vector3 PointInSphere();
    Vector3 PointOnSphere();
    // Every rotation is equally likely.
    Quaternion Rotation();

    bool operator==(const RandomGenerator&) const = default;

private:
    uint32_t NextBits();

    uint64_t m_state;
};

} // namespace engine
