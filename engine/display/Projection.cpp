#include "engine/display/Projection.h"

#include "engine/device/Screen.h"
#include "engine/render/Camera.h"

#include <algorithm>

namespace engine {

namespace {

constexpr float kLeastNearPlane = 0.001f;

} // namespace

Projection Projection::Of(const Camera& camera)
{
    const bool flat = camera.flatSize > 0;
    const float near = flat ? camera.nearPlane : std::max(camera.nearPlane, kLeastNearPlane);
    const float far = camera.farPlane;
    const float depth = far - near;
    const Vector2 half = camera.HalfViewAt(1);
    const Projection fromView{{1 / half.x, 0, 0, 0},
                              {0, 1 / half.y, 0, 0},
                              flat ? Vector4{0, 0, 2 / depth, 0} : Vector4{0, 0, (far + near) / depth, 1},
                              flat ? Vector4{0, 0, -(far + near) / depth, 1} : Vector4{0, 0, -2 * far * near / depth}};
    return fromView * camera.ViewToWorld().Inverse();
}

Projection Projection::OfOverlays()
{
    const Vector2 scale = Vector2{2, 2} / Screen::Size();
    return {{scale.x, 0, 0, 0}, {0, scale.y, 0, 0}, {}, {-1, -1, 0, 1}};
}

Projection Projection::operator*(const Matrix& inner) const
{
    return {Direction(inner.xAxis), Direction(inner.yAxis), Direction(inner.zAxis), Point(inner.origin)};
}

} // namespace engine
