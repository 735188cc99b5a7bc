#pragma once

#include "engine/base/Event.h"
#include "engine/core/Component.h"
#include "engine/physics/Contact.h"
#include "engine/physics/RoundedBox.h"

#include <boost/describe/enum.hpp>

namespace engine {

// A shape that follows its object's place, turn and scale. Two colliders meet when at least one of them has a body and
// their layers may meet. One that is switched off or destroyed ends its contacts without a notice.
class Collider : public Component {
public:
    // The nearest enabled one on its object or above it.
    Ref<Body> GetBody() const;
    // Colliders of the board and colliders in space never meet.
    virtual bool IsFlat() const { return false; }

    RoundedBox WorldShape() const;
    Bounds WorldBounds() const { return WorldShape().GetBounds(); }
    // From its object to its centre, in the world.
    Vector3 CenterOffset() const;

    // A switch ends its contacts without a notice, and what is inside it then leaves unhindered and untold.
    bool isTrigger = false;
    // The share of its speed that a ball keeps when it bounces off this collider.
    float bounciness = 0.5f;

    // For listeners on other objects; they come after the components.
    Event<const Contact&> onTriggerEnter;
    Event<const Contact&> onTriggerStay;
    Event<const Contact&> onTriggerExit;
    Event<const Contact&> onCollisionEnter;
    Event<const Contact&> onCollisionStay;
    Event<const Contact&> onCollisionExit;

private:
    virtual Vector3 LocalCenter() const = 0;
    // Its size under a scale without negative parts.
    virtual RoundedBox Scaled(Vector3 scale) const = 0;

    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(Collider, (Component), (isTrigger, bounciness), (), ())
};

class BoxVolume final : public Collider {
public:
    Vector3 center;
    Vector3 size{1, 1, 1};

private:
    Vector3 LocalCenter() const override { return center; }
    RoundedBox Scaled(Vector3 scale) const override;

    BOOST_DESCRIBE_CLASS(BoxVolume, (Collider), (center, size), (), ())
};

// It stays round: the largest scale counts.
class SphereVolume final : public Collider {
public:
    Vector3 center;
    float radius = 0.5f;

private:
    Vector3 LocalCenter() const override { return center; }
    RoundedBox Scaled(Vector3 scale) const override;

    BOOST_DESCRIBE_CLASS(SphereVolume, (Collider), (center, radius), (), ())
};

class CapsuleVolume final : public Collider {
public:
    enum class Direction { X, Y, Z };
    BOOST_DESCRIBE_NESTED_ENUM(Direction, X, Y, Z)

    Vector3 center;
    float radius = 0.5f;
    // From tip to tip.
    float height = 2;
    Direction direction = Direction::Y;

private:
    Vector3 LocalCenter() const override { return center; }
    RoundedBox Scaled(Vector3 scale) const override;

    BOOST_DESCRIBE_CLASS(CapsuleVolume, (Collider), (center, radius, height, direction), (), ())
};

} // namespace engine
