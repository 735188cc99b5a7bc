#pragma once

#include "engine/math/Scalar.h"

#include <cmath>
#include <concepts>
#include <iosfwd>

// Space is left-handed: +x is right, +y up, +z forward. Angles are in degrees. Equality is exact.
namespace engine {

struct Vector2 {
    float x = 0;
    float y = 0;

    constexpr float LengthSquared() const { return x * x + y * y; }
    float Length() const { return std::sqrt(LengthSquared()); }
    // Zero for a vector too short to have a direction.
    Vector2 Normalized() const;

    // Axis 0 is x, axis 1 is y.
    constexpr float& operator[](int axis) { return axis == 0 ? x : y; }
    constexpr float operator[](int axis) const { return axis == 0 ? x : y; }
    bool operator==(const Vector2&) const = default;
};

struct Vector3 {
    float x = 0;
    float y = 0;
    float z = 0;

    constexpr float LengthSquared() const { return x * x + y * y + z * z; }
    float Length() const { return std::sqrt(LengthSquared()); }
    // Zero for a vector too short to have a direction.
    Vector3 Normalized() const;
    constexpr Vector2 XY() const { return {x, y}; }

    constexpr float& operator[](int axis) { return axis == 0 ? x : axis == 1 ? y : z; }
    constexpr float operator[](int axis) const { return axis == 0 ? x : axis == 1 ? y : z; }
    bool operator==(const Vector3&) const = default;
};

struct Vector4 {
    float x = 0;
    float y = 0;
    float z = 0;
    float w = 0;

    constexpr float LengthSquared() const { return x * x + y * y + z * z + w * w; }
    float Length() const { return std::sqrt(LengthSquared()); }
    Vector4 Normalized() const;

    bool operator==(const Vector4&) const = default;
};

inline constexpr Vector3 kRight{1, 0, 0};
inline constexpr Vector3 kUp{0, 1, 0};
inline constexpr Vector3 kForward{0, 0, 1};

constexpr Vector3 WithZ(Vector2 v, float z = 0)
{
    return {v.x, v.y, z};
}

// clang-format off
constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
constexpr Vector2 operator*(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }
constexpr Vector2 operator/(Vector2 a, Vector2 b) { return {a.x / b.x, a.y / b.y}; }
constexpr Vector2 operator*(Vector2 v, float f) { return {v.x * f, v.y * f}; }
constexpr Vector2 operator/(Vector2 v, float f) { return {v.x / f, v.y / f}; }

constexpr Vector3 operator+(Vector3 a, Vector3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
constexpr Vector3 operator-(Vector3 a, Vector3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
constexpr Vector3 operator*(Vector3 a, Vector3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
constexpr Vector3 operator/(Vector3 a, Vector3 b) { return {a.x / b.x, a.y / b.y, a.z / b.z}; }
constexpr Vector3 operator*(Vector3 v, float f) { return {v.x * f, v.y * f, v.z * f}; }
constexpr Vector3 operator/(Vector3 v, float f) { return {v.x / f, v.y / f, v.z / f}; }

constexpr Vector4 operator+(Vector4 a, Vector4 b) { return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w}; }
constexpr Vector4 operator-(Vector4 a, Vector4 b) { return {a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w}; }
constexpr Vector4 operator*(Vector4 a, Vector4 b) { return {a.x * b.x, a.y * b.y, a.z * b.z, a.w * b.w}; }
constexpr Vector4 operator/(Vector4 a, Vector4 b) { return {a.x / b.x, a.y / b.y, a.z / b.z, a.w / b.w}; }
constexpr Vector4 operator*(Vector4 v, float f) { return {v.x * f, v.y * f, v.z * f, v.w * f}; }
constexpr Vector4 operator/(Vector4 v, float f) { return {v.x / f, v.y / f, v.z / f, v.w / f}; }

template<class V> concept AnyVector = std::same_as<V, Vector2> || std::same_as<V, Vector3> || std::same_as<V, Vector4>;

template<AnyVector V> constexpr V operator-(V v) { return v * -1.f; }
template<AnyVector V> constexpr V operator*(float f, V v) { return v * f; }
template<AnyVector V> constexpr V& operator+=(V& a, V b) { return a = a + b; }
template<AnyVector V> constexpr V& operator-=(V& a, V b) { return a = a - b; }
template<AnyVector V> constexpr V& operator*=(V& a, V b) { return a = a * b; }
template<AnyVector V> constexpr V& operator/=(V& a, V b) { return a = a / b; }
template<AnyVector V> constexpr V& operator*=(V& v, float f) { return v = v * f; }
template<AnyVector V> constexpr V& operator/=(V& v, float f) { return v = v / f; }

constexpr float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
constexpr float Dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr float Dot(Vector4 a, Vector4 b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }

constexpr float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }
constexpr Vector3 Cross(Vector3 a, Vector3 b)
{
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

template<AnyVector V> float Distance(V a, V b) { return (a - b).Length(); }
template<AnyVector V> constexpr V Lerp(V from, V to, float t) { return Extrapolate(from, to, Clamp01(t)); }
// `normal` has length 1.
template<AnyVector V> constexpr V Reflect(V v, V normal) { return v - normal * (2 * Dot(v, normal)); }
// clang-format on

// Moves by at most `step` and never overshoots.
template<AnyVector V>
V Approach(V position, V target, float step)
{
    const float distance = Distance(position, target);
    return distance <= step || distance == 0 ? target : position + (target - position) / distance * step;
}

// Part by part.
Vector2 Min(Vector2, Vector2);
Vector2 Max(Vector2, Vector2);
Vector3 Min(Vector3, Vector3);
Vector3 Max(Vector3, Vector3);

// 0 … 180; 0 when one of the two has no direction.
float Angle(Vector2, Vector2);
float Angle(Vector3, Vector3);
// Counter-clockwise is positive.
float SignedAngle(Vector2 from, Vector2 to);
// Positive when a positive turn about `axis` leads from one towards the other.
float SignedAngle(Vector3 from, Vector3 to, Vector3 axis);
// Turned counter-clockwise.
Vector2 Rotated(Vector2, float degrees);

std::ostream& operator<<(std::ostream&, Vector2);
std::ostream& operator<<(std::ostream&, Vector3);
std::ostream& operator<<(std::ostream&, Vector4);

} // namespace engine
