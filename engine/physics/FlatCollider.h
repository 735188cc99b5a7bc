#pragma once

#include "engine/physics/Collider.h"

namespace engine {

// A collider of the board: depth does not count, and a ball keeps all its speed off it. Sizes are local units, so under
// an overlay canvas its bounds are screen pixels.
class FlatCollider : public Collider {
public:
    FlatCollider() { bounciness = 1; }

    bool IsFlat() const override { return true; }

    Vector2 offset;

private:
    Vector3 LocalCenter() const override { return WithZ(offset); }

    BOOST_DESCRIBE_CLASS(FlatCollider, (Collider), (offset), (), ())
};

class BoxArea final : public FlatCollider {
public:
    Vector2 size{100, 100};

private:
    RoundedBox Scaled(Vector3 scale) const override;

    BOOST_DESCRIBE_CLASS(BoxArea, (FlatCollider), (size), (), ())
};

class CircleArea final : public FlatCollider {
public:
    float radius = 50;

private:
    RoundedBox Scaled(Vector3 scale) const override;

    BOOST_DESCRIBE_CLASS(CircleArea, (FlatCollider), (radius), (), ())
};

// As thick as its size across the direction; a circle when it is shorter than that.
class CapsuleArea final : public FlatCollider {
public:
    enum class Direction { Horizontal, Vertical };
    BOOST_DESCRIBE_NESTED_ENUM(Direction, Horizontal, Vertical)

    Vector2 size{50, 100};
    Direction direction = Direction::Vertical;

private:
    RoundedBox Scaled(Vector3 scale) const override;

    BOOST_DESCRIBE_CLASS(CapsuleArea, (FlatCollider), (size, direction), (), ())
};

} // namespace engine
