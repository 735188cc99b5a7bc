#pragma once

#include "engine/core/Component.h"
#include "engine/physics/FlightPath.h"

namespace engine {

// Lets the colliders on and below its object meet others.
// A free body flies an exact parabola and never turns. The round collider on its own object is the ball: it is swept
// along the path and bounces. All other colliders, and all of a frozen body, are only tested where each step finds
// them.
class Body : public Component {
public:
    static constexpr float kGravity = 9.81f;
    // A ball that bounces off a floor more slowly than this comes to rest.
    static constexpr float kRestSpeed = 0.1f;

    // The transform's. Setting either is a jump that touches nothing on its way.
    Vector3 Position() const;
    void SetPosition(Vector3);

    Vector3 Velocity() const { return m_velocity; }
    // Raises an ArgumentError for one that is not finite.
    void SetVelocity(Vector3);

    // A frozen body moves only with its transform; its velocity waits until it is free.
    bool IsFrozen() const { return m_frozen; }
    void SetFrozen(bool);
    // Until it gets a velocity, is moved or loses what it lies on.
    bool IsAtRest() const { return m_atRest; }

    virtual bool IsFlat() const { return false; }

private:
    friend class World;

    float Gravity() const { return IsFlat() ? 0 : kGravity; }
    bool IsFlying() const;
    void NoticeJump();
    void BeginPath(PreciseVector origin, Vector3 velocity);
    void FlyTo(PathTick);
    void BounceOff(const RoundedBox::Gap&, float bounciness);

    void OnEnable() override;
    void OnDisable() override;

    bool m_frozen = false;
    bool m_atRest = false;
    FlightPath m_path;
    PathTick m_tick = 0;
    // The path's present point as the transform has it, and its velocity there.
    Vector3 m_position;
    Vector3 m_velocity;

    BOOST_DESCRIBE_CLASS(Body, (Component), (), (), (m_frozen))
};

// The ball of the board, for flat colliders. It has mass 1 and no gravity, and it keeps its depth.
class FlatBody final : public Body {
public:
    bool IsFlat() const override { return true; }

    // The ball does not spin, so it is all the same at which point an impulse is applied.
    void AddImpulse(Vector2 impulse) { SetVelocity(Velocity() + WithZ(impulse)); }

private:
    BOOST_DESCRIBE_CLASS(FlatBody, (Body), (), (), ())
};

} // namespace engine
