#include "engine/math/Vector.h"

#include <algorithm>
#include <ostream>

namespace engine {

namespace {

template<AnyVector V>
V DirectionOf(V v)
{
    constexpr float kShortest = 1e-5f;
    const float length = v.Length();
    return length > kShortest ? v / length : V{};
}

} // namespace

Vector2 Vector2::Normalized() const
{
    return DirectionOf(*this);
}

Vector3 Vector3::Normalized() const
{
    return DirectionOf(*this);
}

Vector4 Vector4::Normalized() const
{
    return DirectionOf(*this);
}

Vector2 Min(Vector2 a, Vector2 b)
{
    return {std::min(a.x, b.x), std::min(a.y, b.y)};
}

Vector2 Max(Vector2 a, Vector2 b)
{
    return {std::max(a.x, b.x), std::max(a.y, b.y)};
}

Vector3 Min(Vector3 a, Vector3 b)
{
    return WithZ(Min(a.XY(), b.XY()), std::min(a.z, b.z));
}

Vector3 Max(Vector3 a, Vector3 b)
{
    return WithZ(Max(a.XY(), b.XY()), std::max(a.z, b.z));
}

float Angle(Vector2 a, Vector2 b)
{
    return Angle(WithZ(a), WithZ(b));
}

float Angle(Vector3 a, Vector3 b)
{
    if (a.LengthSquared() == 0 || b.LengthSquared() == 0)
        return 0;
    return ToDegrees(std::atan2(Cross(a, b).Length(), Dot(a, b)));
}

float SignedAngle(Vector2 from, Vector2 to)
{
    return SignedAngle(WithZ(from), WithZ(to), kForward);
}

float SignedAngle(Vector3 from, Vector3 to, Vector3 axis)
{
    const float angle = Angle(from, to);
    return Dot(axis, Cross(from, to)) < 0 ? -angle : angle;
}

Vector2 Rotated(Vector2 v, float degrees)
{
    const float sine = std::sin(ToRadians(degrees));
    const float cosine = std::cos(ToRadians(degrees));
    return {v.x * cosine - v.y * sine, v.x * sine + v.y * cosine};
}

std::ostream& operator<<(std::ostream& stream, Vector2 v)
{
    return stream << '(' << v.x << ", " << v.y << ')';
}

std::ostream& operator<<(std::ostream& stream, Vector3 v)
{
    return stream << '(' << v.x << ", " << v.y << ", " << v.z << ')';
}

std::ostream& operator<<(std::ostream& stream, Vector4 v)
{
    return stream << '(' << v.x << ", " << v.y << ", " << v.z << ", " << v.w << ')';
}

} // namespace engine
