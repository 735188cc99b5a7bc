#pragma once

#include "engine/base/Ref.h"
#include "engine/math/Vector.h"

#include <boost/describe/enum.hpp>

#include <cstdint>
#include <optional>

namespace engine {

class Object;

// What tweens and clips can move. Rotations are Euler angles; an object is active while its value is above one half.
BOOST_DEFINE_ENUM_CLASS(Property, Position, LocalPosition, Rotation, LocalRotation, Scale, AnchoredPosition, AnchorMin,
                        AnchorMax, Pivot, SizeDelta, PreferredSize, Color, Alpha, Fill, FieldOfView, Active)

constexpr bool IsRotation(Property property)
{
    return property == Property::Rotation || property == Property::LocalRotation;
}

// Values for some axes of a property. The other axes stay free for others to move.
struct Axes {
    enum : uint8_t { kX = 1, kY = 2, kZ = 4, kW = 8, kAll = 15 };

    // clang-format off
    constexpr Axes(float all) : values{all, all, all, all} {}
    constexpr Axes(float x, float y) : Axes({x, y, 0, 0}, kX | kY) {}
    constexpr Axes(float x, float y, float z) : values{x, y, z, 0} {}
    constexpr Axes(Vector2 v) : Axes(v.x, v.y) {}
    constexpr Axes(Vector3 v) : Axes(v.x, v.y, v.z) {}
    constexpr Axes(Vector4 v, uint8_t chosen) : values(v), mask(chosen) {}

    static constexpr Axes X(float x) { return {{x, 0, 0, 0}, kX}; }
    static constexpr Axes Y(float y) { return {{0, y, 0, 0}, kY}; }
    static constexpr Axes Z(float z) { return {{0, 0, z, 0}, kZ}; }
    // clang-format on

    // Its own values, and the others' on the free axes.
    constexpr Vector4 Over(Vector4 others) const
    {
        return {mask & kX ? values.x : others.x, mask & kY ? values.y : others.y, mask & kZ ? values.z : others.z,
                mask & kW ? values.w : others.w};
    }

    Vector4 values;
    uint8_t mask = kAll;
};

// One property of one object, as up to four numbers.
class PropertyAccess {
public:
    struct Row;

    // A scene object stands for its component that has the property.
    static std::optional<PropertyAccess> Find(Ref<Object>, Property);
    // Throws when nothing has it.
    static PropertyAccess Of(Ref<Object>, Property);

    Handle Target() const { return m_target.GetHandle(); }
    Vector4 Read() const;
    void Write(const Axes&) const;

private:
    PropertyAccess() = default;

    Ref<Object> m_target;
    const Row* m_row = nullptr;
};

} // namespace engine
