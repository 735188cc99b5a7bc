#pragma once

#include <numbers>

namespace engine {

inline constexpr float kPi = std::numbers::pi_v<float>;

constexpr float ToRadians(float degrees)
{
    return degrees * (kPi / 180);
}

constexpr float ToDegrees(float radians)
{
    return radians * (180 / kPi);
}

// Unlike std::clamp it is defined for limits that cross, which layouts produce: `min` is tested first.
template<class Number>
constexpr Number Clamp(Number value, Number min, Number max)
{
    return value < min ? min : value > max ? max : value;
}

constexpr float Clamp01(float value)
{
    return Clamp(value, 0.f, 1.f);
}

// The point at `t` on the line through `from` and `to`, also beyond them. For numbers, vectors and colours.
template<class Value>
constexpr Value Extrapolate(const Value& from, const Value& to, float t)
{
    return from + (to - from) * t;
}

// `t` is clamped to 0 … 1, here and in every other Lerp.
constexpr float Lerp(float from, float to, float t)
{
    return Extrapolate(from, to, Clamp01(t));
}

// Where `value` lies between the two, clamped to 0 … 1; 0 when they are equal.
constexpr float InverseLerp(float from, float to, float value)
{
    return from == to ? 0 : Clamp01((value - from) / (to - from));
}

// Moves by at most `step` and never overshoots.
constexpr float Approach(float value, float target, float step)
{
    return value < target - step ? value + step : value > target + step ? value - step : target;
}

// `value` brought into [0, length), also from below 0.
float Wrap(float value, float length);
// The shortest turn between two angles in degrees, in (-180, 180].
float AngleDifference(float from, float to);

} // namespace engine
