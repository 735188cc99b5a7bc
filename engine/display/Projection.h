#pragma once

#include "engine/math/Matrix.h"

namespace engine {

class Camera;

// A map into the device's clip space, kept as the images of the three axes and of the origin.
struct Projection {
    // From the world.
    static Projection Of(const Camera&);
    // From the pixels of the screen.
    static Projection OfOverlays();

    Vector4 Direction(Vector3 v) const { return xAxis * v.x + yAxis * v.y + zAxis * v.z; }
    Vector4 Point(Vector3 v) const { return Direction(v) + origin; }
    // Maps by the matrix first.
    Projection operator*(const Matrix&) const;

    Vector4 xAxis;
    Vector4 yAxis;
    Vector4 zAxis;
    Vector4 origin;
};

} // namespace engine
