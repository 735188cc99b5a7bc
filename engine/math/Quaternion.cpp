#include "engine/math/Quaternion.h"

#include <ostream>

namespace engine {

namespace {

Vector4 PartsOf(Quaternion q)
{
    return {q.x, q.y, q.z, q.w};
}

Quaternion FromParts(Vector4 parts)
{
    const Vector4 unit = parts.Normalized();
    return unit == Vector4{} ? Quaternion{} : Quaternion{unit.x, unit.y, unit.z, unit.w};
}

// Each branch starts from the largest of the four parts, which keeps the others precise.
Quaternion FromAxes(Vector3 x, Vector3 y, Vector3 z)
{
    if (x.x + y.y + z.z > 0)
        return FromParts({y.z - z.y, z.x - x.z, x.y - y.x, 1 + x.x + y.y + z.z});
    if (x.x >= y.y && x.x >= z.z)
        return FromParts({1 + x.x - y.y - z.z, x.y + y.x, x.z + z.x, y.z - z.y});
    if (y.y >= z.z)
        return FromParts({x.y + y.x, 1 - x.x + y.y - z.z, y.z + z.y, z.x - x.z});
    return FromParts({x.z + z.x, y.z + z.y, 1 - x.x - y.y + z.z, x.y - y.x});
}

// Rounding noise just below 0 would otherwise read as almost 360.
float EulerAngle(float sine, float cosine)
{
    constexpr float kNoise = 1e-4f;
    const float degrees = ToDegrees(std::atan2(sine, cosine));
    return std::abs(degrees) < kNoise ? 0 : Wrap(degrees, 360);
}

} // namespace

Quaternion Quaternion::FromEuler(Vector3 degrees)
{
    return FromAxisAngle(kUp, degrees.y) * FromAxisAngle(kRight, degrees.x) * FromAxisAngle(kForward, degrees.z);
}

Quaternion Quaternion::FromAxisAngle(Vector3 axis, float degrees)
{
    const Vector3 direction = axis.Normalized();
    if (direction == Vector3{})
        return {};
    const float half = ToRadians(degrees) / 2;
    const Vector3 part = direction * std::sin(half);
    return {part.x, part.y, part.z, std::cos(half)};
}

Quaternion Quaternion::LookAlong(Vector3 forward, Vector3 up)
{
    const Vector3 z = forward.Normalized();
    const Vector3 x = Cross(up.Normalized(), z).Normalized();
    if (x == Vector3{})
        return Between(kForward, z);
    return FromAxes(x, Cross(z, x), z);
}

Quaternion Quaternion::Between(Vector3 from, Vector3 to)
{
    const Vector3 start = from.Normalized();
    Vector3 axis = Cross(start, to.Normalized());
    if (axis.Normalized() == Vector3{})
        axis = Cross(start, std::abs(start.x) < 0.5f ? kRight : kUp);
    return FromAxisAngle(axis, Angle(from, to));
}

Vector3 Quaternion::ToEuler() const
{
    const Quaternion unit = Normalized();
    const Vector3 right = unit * kRight;
    const Vector3 up = unit * kUp;
    const Vector3 forward = unit * kForward;
    const float level = std::hypot(forward.x, forward.z);

    // Looking straight up or down, the turns about y and z are one; y takes all of it.
    if (level < 1e-4f)
        return {EulerAngle(-forward.y, 0), EulerAngle(-right.z, right.x), 0};
    return {EulerAngle(-forward.y, level), EulerAngle(forward.x, forward.z), EulerAngle(right.y, up.y)};
}

Quaternion Quaternion::Normalized() const
{
    return FromParts(PartsOf(*this));
}

Quaternion operator*(Quaternion second, Quaternion first)
{
    const Vector3 a{second.x, second.y, second.z};
    const Vector3 b{first.x, first.y, first.z};
    const Vector3 part = b * second.w + a * first.w + Cross(a, b);
    return {part.x, part.y, part.z, second.w * first.w - Dot(a, b)};
}

Vector3 operator*(Quaternion q, Vector3 v)
{
    const Vector3 part{q.x, q.y, q.z};
    const Vector3 twice = Cross(part, v) * 2;
    return v + twice * q.w + Cross(part, twice);
}

Quaternion Slerp(Quaternion from, Quaternion to, float t)
{
    const Vector4 start = PartsOf(from);
    const Vector4 end = Dot(start, PartsOf(to)) < 0 ? -PartsOf(to) : PartsOf(to);
    const float arc = ToRadians(Angle(from, to)) / 2;
    if (arc < 1e-3f)
        return FromParts(Lerp(start, end, t));
    const float done = arc * Clamp01(t);
    return FromParts(start * std::sin(arc - done) + end * std::sin(done));
}

float Angle(Quaternion a, Quaternion b)
{
    const Quaternion turn = a.Inverse() * b;
    return 2 * ToDegrees(std::atan2(Vector3{turn.x, turn.y, turn.z}.Length(), std::abs(turn.w)));
}

std::ostream& operator<<(std::ostream& stream, Quaternion q)
{
    return stream << PartsOf(q);
}

} // namespace engine
