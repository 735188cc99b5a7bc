#pragma once

#include "engine/math/Vector.h"

namespace engine {

// A rotation. A positive turn about +y takes +z to +x; one about +z takes +x to +y.
struct Quaternion {
    float x = 0;
    float y = 0;
    float z = 0;
    float w = 1;

    // Turns about z first, then about x, then about y.
    static Quaternion FromEuler(Vector3 degrees);
    static Quaternion FromAxisAngle(Vector3 axis, float degrees);
    // Points +z along `forward`, with +y as near to `up` as it can be. No turn when `forward` is zero.
    static Quaternion LookAlong(Vector3 forward, Vector3 up = kUp);
    // The shortest turn from one direction to the other.
    static Quaternion Between(Vector3 from, Vector3 to);

    // Each angle in [0, 360).
    Vector3 ToEuler() const;
    constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }
    Quaternion Normalized() const;

    bool operator==(const Quaternion&) const = default;
};

// `second * first` turns by `first`, then by `second`.
Quaternion operator*(Quaternion second, Quaternion first);
Vector3 operator*(Quaternion, Vector3);

// Along the shorter arc at an even pace; `t` is clamped to 0 … 1.
Quaternion Slerp(Quaternion from, Quaternion to, float t);
// The size of the turn between the two, 0 … 180.
float Angle(Quaternion, Quaternion);

std::ostream& operator<<(std::ostream&, Quaternion);

} // namespace engine
