/*
 * Keeps a body's flight as a path from a precise origin plus a tick count, with the transform as
 * its rounded image. A jump, a new velocity and a bounce each begin a new path at tick 0, and
 * FlyTo moves along the present one. NoticeJump must run before the path is flown on, or a
 * transform moved from elsewhere would be overwritten.
 */
#include "engine/physics/Body.h"

#include "engine/base/Error.h"
#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/physics/World.h"

#include <algorithm>
#include <cmath>

namespace engine {

REGISTER_CLASS(Body);
REGISTER_CLASS(FlatBody);

namespace {

// A ball that glides along a surface would otherwise bounce without end in no time.
constexpr float kSlowestDeparture = Body::kRestSpeed / 2;
// The least upward part of a normal on which a ball can lie.
constexpr float kSteepestFloor = 0.1f;
// A bounce starts this far off the surface. Without it the new path's first tick could count as
// inside the same shape again.
constexpr double kClearance = 1e-6;

} // namespace

Vector3 Body::Position() const
{
    return GetTransform()->Position();
}

void Body::SetPosition(Vector3 position)
{
    GetTransform()->SetPosition(position);
    NoticeJump();
}

void Body::SetVelocity(Vector3 velocity)
{
    if (!std::isfinite(velocity.LengthSquared()))
        throw ArgumentError("The velocity for \"" + Name() + "\" is not finite");
    NoticeJump();
    // Goes on from the path's own point, not the rounded transform, so that a change of velocity
    // does not shift the ball.
    BeginPath(m_path.PositionAt(m_tick), IsFlat() ? WithZ(velocity.XY()) : velocity);
    m_atRest &= m_velocity == Vector3();
}

void Body::SetFrozen(bool frozen)
{
    m_frozen = frozen;
    // Freezing ends the rest, so a body that is freed flies again instead of staying where it once
    // lay.
    m_atRest &= !frozen;
}

bool Body::IsFlying() const
{
    return IsActiveAndEnabled() && !m_frozen && !m_atRest && (Gravity() > 0 || m_velocity != Vector3());
}

void Body::NoticeJump()
{
    if (Position() == m_position)
        return;
    m_position = Position();
    m_atRest = false;
    BeginPath(PreciseVector::Of(m_position), m_velocity);
}

void Body::BeginPath(PreciseVector origin, Vector3 velocity)
{
    m_path = {origin, PreciseVector::Of(velocity), Gravity()};
    m_tick = 0;
    m_velocity = velocity;
}

void Body::FlyTo(PathTick tick)
{
    m_tick = tick;
    m_velocity = m_path.VelocityAt(tick).Rounded();
    GetTransform()->SetPosition(m_path.PositionAt(tick).Rounded());
    m_position = Position();
}

void Body::BounceOff(const RoundedBox::Gap& gap, float bounciness)
{
    const Vector3 normal = gap.normal.Rounded();
    Vector3 velocity = m_velocity;
    if (Dot(velocity, normal) <= 0) {
        velocity = Reflect(velocity, normal) * bounciness;
        m_atRest = Gravity() > 0 && normal.y > kSteepestFloor && velocity.Length() < kRestSpeed;
        // Lifts the speed away from the surface to at least 0.05: a ball that meets it at 0.04
        // with bounciness 0.5 would leave at 0.02, and gets 0.03 more.
        velocity += normal * std::max(0.f, kSlowestDeparture - Dot(velocity, normal));
    }

    // A ball lies inside a solid when it was put there, or when the solid has moved onto it.
    const PreciseVector wayOut = gap.normal * std::max(0.0, kClearance - gap.distance);
    BeginPath(m_path.PositionAt(m_tick) + wayOut, m_atRest ? Vector3() : velocity);
    FlyTo(0);
}

void Body::OnEnable()
{
    m_position = Position();
    BeginPath(PreciseVector::Of(m_position), m_velocity);
    Service<World>().Add(*this);
}

void Body::OnDisable()
{
    Service<World>().Remove(*this);
}

} // namespace engine
