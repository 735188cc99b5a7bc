#include "engine/physics/FlatCollider.h"

#include "engine/core/RegisterClass.h"

#include <algorithm>

namespace engine {

REGISTER_CLASS(FlatCollider);
REGISTER_CLASS(BoxArea);
REGISTER_CLASS(CircleArea);
REGISTER_CLASS(CapsuleArea);

RoundedBox BoxArea::Scaled(Vector3 scale) const
{
    // Deeper than it is wide or high, so that the shortest way out never leaves the board.
    const Vector2 half = size * scale.XY() / 2;
    return {.halfSize = WithZ(half, half.Length() + 1)};
}

RoundedBox CircleArea::Scaled(Vector3 scale) const
{
    return {.radius = radius * std::max(scale.x, scale.y)};
}

RoundedBox CapsuleArea::Scaled(Vector3 scale) const
{
    const Vector2 half = size * scale.XY() / 2;
    const int along = static_cast<int>(direction);
    RoundedBox shape{.radius = half[1 - along]};
    shape.halfSize[along] = std::max(0.f, half[along] - shape.radius);
    return shape;
}

} // namespace engine
