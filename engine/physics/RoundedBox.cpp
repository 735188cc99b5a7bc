/*
 * Measures gaps and overlaps of rounded boxes by treating the inner box first and taking off the
 * radius afterwards. When one of the two is a ball, its centre is a mere point for GapTo. Other
 * pairs must first overlap in their bounds and then go through Bullet's distance search.
 */
#include "engine/physics/RoundedBox.h"

#include <BulletCollision/CollisionShapes/btBoxShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

btVector3 ToBullet(Vector3 v)
{
    return {v.x, v.y, v.z};
}

struct InnerBox {
    // The matrix takes its vectors as rows; transposed, the axes become columns and lead from the
    // box's space to the world.
    explicit InnerBox(const RoundedBox& shape)
        : box(ToBullet(shape.halfSize))
        , place(btMatrix3x3(ToBullet(shape.axes[0]), ToBullet(shape.axes[1]), ToBullet(shape.axes[2])).transpose(),
                ToBullet(shape.center))
    {
        // Bullet counts a margin as part of the box's size, and this distance search leaves it
        // out. At 0 the full half size counts.
        box.setMargin(0);
    }

    btBoxShape box;
    btTransform place;
};

float DistanceBetween(const InnerBox& a, const InnerBox& b)
{
    btGjkEpaSolver2::sResults nearest;
    const bool apart = btGjkEpaSolver2::Distance(&a.box, a.place, &b.box, b.place, ToBullet(kRight), nearest);
    // The search yields no distance for boxes that overlap, so they count as 0 apart.
    return apart ? nearest.distance : 0;
}

} // namespace

// Outside, the parts beyond each face add up: with half size 1 and radius 0.5, the point (4, 5, 0)
// is 3 and 4 beyond, so the gap is 5 - 0.5 = 4.5. Inside, the nearest face decides.
RoundedBox::Gap RoundedBox::GapTo(PreciseVector point) const
{
    const PreciseVector fromCenter = point - PreciseVector::Of(center);
    Gap nearestFace{-INFINITY, {}};
    PreciseVector beyondBox;
    // Not the length of that vector: the axes are rounded, and a sweep needs the normal to be the distance's exact
    // slope.
    double squaredDistance = 0;
    for (int i = 0; i < 3; ++i) {
        const PreciseVector axis = PreciseVector::Of(axes[i]);
        const double along = fromCenter.Dot(axis);
        // The sign of 0 still gives a whole axis, so even the centre has a way out.
        const Gap face{std::abs(along) - halfSize[i], axis * std::copysign(1, along)};
        if (face.distance > 0) {
            beyondBox = beyondBox + face.normal * face.distance;
            squaredDistance += face.distance * face.distance;
        }
        // Written so that a shape at no place, with a centre that is not a number, is never touched.
        if (!(face.distance <= nearestFace.distance))
            nearestFace = face;
    }

    const double distance = std::sqrt(squaredDistance);
    if (distance == 0)
        return {nearestFace.distance - radius, nearestFace.normal};
    return {distance - radius, beyondBox * (1 / distance)};
}

bool RoundedBox::Overlaps(const RoundedBox& other) const
{
    if (IsBall())
        return other.GapTo(PreciseVector::Of(center)).distance <= radius;
    if (other.IsBall())
        return other.Overlaps(*this);
    return GetBounds().Overlaps(other.GetBounds()) &&
           DistanceBetween(InnerBox(*this), InnerBox(other)) <= radius + other.radius;
}

Bounds RoundedBox::GetBounds() const
{
    Vector3 reach{radius, radius, radius};
    for (int i = 0; i < 3; ++i)
        reach += Max(axes[i], -axes[i]) * halfSize[i];
    return {center, reach * 2};
}

} // namespace engine
