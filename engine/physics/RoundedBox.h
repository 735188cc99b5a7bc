#pragma once

#include "engine/math/Bounds.h"

#include <array>

namespace engine {

// For points on a path: floats are too coarse to tell on which side of a surface a touching ball lies.
struct PreciseVector {
    double x = 0;
    double y = 0;
    double z = 0;

    static constexpr PreciseVector Of(Vector3 v) { return {v.x, v.y, v.z}; }
    constexpr Vector3 Rounded() const { return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(z)}; }

    constexpr PreciseVector operator+(PreciseVector v) const { return {x + v.x, y + v.y, z + v.z}; }
    constexpr PreciseVector operator-(PreciseVector v) const { return {x - v.x, y - v.y, z - v.z}; }
    constexpr PreciseVector operator*(double factor) const { return {x * factor, y * factor, z * factor}; }
    constexpr double Dot(PreciseVector v) const { return x * v.x + y * v.y + z * v.z; }
};

// All points within a radius of a box. That is every shape there is: a sphere's box is a point, a capsule's is a line.
// So a ball touches a shape just when the ball's centre lies in the shape grown by the ball's radius.
struct RoundedBox {
    struct Gap {
        // Negative inside.
        double distance;
        // Out of the shape, the shortest way.
        PreciseVector normal;
    };

    Vector3 halfSize;
    float radius = 0;
    Vector3 center;
    std::array<Vector3, 3> axes{kRight, kUp, kForward};

    bool IsBall() const { return halfSize == Vector3(); }
    RoundedBox Grown(float by) const { return {halfSize, radius + by, center, axes}; }

    Gap GapTo(PreciseVector point) const;
    bool Overlaps(const RoundedBox&) const;
    Bounds GetBounds() const;
};

} // namespace engine
