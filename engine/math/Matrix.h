#pragma once

#include "engine/math/Quaternion.h"

namespace engine {

// An affine map, kept as the images of the three axes and of the origin.
struct Matrix {
    Vector3 xAxis = kRight;
    Vector3 yAxis = kUp;
    Vector3 zAxis = kForward;
    Vector3 origin;

    // Scales, then turns, then moves.
    static Matrix From(Vector3 position, Quaternion rotation, Vector3 scale);

    constexpr Vector3 Point(Vector3 v) const { return Direction(v) + origin; }
    // Turned and scaled, but not moved.
    constexpr Vector3 Direction(Vector3 v) const { return xAxis * v.x + yAxis * v.y + zAxis * v.z; }
    constexpr Vector3 Translation() const { return origin; }
    // An axis that is scaled to 0 cannot be brought back: points get 0 on it and are right on the others.
    Matrix Inverse() const;

    bool operator==(const Matrix&) const = default;
};

// `outer * inner` maps by `inner`, then by `outer`.
Matrix operator*(const Matrix& outer, const Matrix& inner);

} // namespace engine
