/*
 * Turns a collider's local size and centre into a RoundedBox in the world, worked out anew from
 * the transform at each call. The subclass gives the scaled size, and WorldShape adds place and
 * axes. Flat colliders are laid into the plane at depth 0.
 */
#include "engine/physics/Collider.h"

#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/physics/ColliderPointer.h"
#include "engine/physics/World.h"

#include <algorithm>

namespace engine {

REGISTER_CLASS(Collider);
REGISTER_CLASS(BoxVolume);
REGISTER_CLASS(SphereVolume);
REGISTER_CLASS(CapsuleVolume);

Ref<Body> Collider::GetBody() const
{
    return Service<World>().BodyOf(*this);
}

RoundedBox Collider::WorldShape() const
{
    const Transform& transform = *GetTransform();
    const Vector3 scale = transform.WorldScale();
    const Quaternion rotation = transform.Rotation();

    RoundedBox shape = Scaled(Max(scale, -scale));
    // A size can be negative too, and a negative half size would put the faces on the wrong sides.
    shape.halfSize = Max(shape.halfSize, -shape.halfSize);
    shape.center = transform.Position() + CenterOffset();
    if (IsFlat()) {
        // The right axis as seen on the board. When it points straight into the depth nothing is
        // left of it, and the unturned one serves instead.
        const Vector2 turned = (rotation * kRight).XY().Normalized();
        const Vector2 right = turned == Vector2() ? kRight.XY() : turned;
        shape.axes = {WithZ(right), {-right.y, right.x, 0}, kForward};
    } else {
        shape.axes = {rotation * kRight, rotation * kUp, rotation * kForward};
    }
    return shape;
}

Vector3 Collider::CenterOffset() const
{
    const Matrix& toWorld = GetTransform()->LocalToWorld();
    const Vector3 offset = toWorld.Direction(LocalCenter());
    // The negative depth cancels that of the object's place when WorldShape adds the two.
    return IsFlat() ? WithZ(offset.XY(), -toWorld.Translation().z) : offset;
}

void Collider::OnEnable()
{
    Service<World>().Add(*this);
    Service<ColliderPointer>();
}

void Collider::OnDisable()
{
    Service<World>().Remove(*this);
}

RoundedBox BoxVolume::Scaled(Vector3 scale) const
{
    return {.halfSize = size * scale / 2};
}

RoundedBox SphereVolume::Scaled(Vector3 scale) const
{
    return {.radius = radius * std::max({scale.x, scale.y, scale.z})};
}

RoundedBox CapsuleVolume::Scaled(Vector3 scale) const
{
    const int along = static_cast<int>(direction);
    RoundedBox shape{.radius = radius * std::max(scale[(along + 1) % 3], scale[(along + 2) % 3])};
    // Without the round ends: height 2 and radius 0.5 leave a half size of 0.5. A height below
    // twice the radius gives 0, which is a ball.
    shape.halfSize[along] = std::max(0.f, height * scale[along] / 2 - shape.radius);
    return shape;
}

} // namespace engine
