#pragma once

#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>

// Every rounding names its rule. Each gives an `int` unless another signed type is asked for: RoundUp<int64_t>(x).
// NaN, infinity and whatever else does not fit give the type's smallest value, where a cast would be undefined.
namespace engine {

template<std::signed_integral Integer = int>
constexpr Integer RoundTowardZero(double value)
{
    constexpr Integer kMin = std::numeric_limits<Integer>::min();
    return value > static_cast<double>(kMin) && value < -static_cast<double>(kMin) ? static_cast<Integer>(value) : kMin;
}

template<std::signed_integral Integer = int>
Integer RoundDown(double value)
{
    return RoundTowardZero<Integer>(std::floor(value));
}

template<std::signed_integral Integer = int>
Integer RoundUp(double value)
{
    return RoundTowardZero<Integer>(std::ceil(value));
}

template<std::signed_integral Integer = int>
Integer RoundHalfToEven(double value)
{
    return RoundTowardZero<Integer>(std::nearbyint(value));
}

template<std::signed_integral Integer = int>
Integer RoundHalfAwayFromZero(double value)
{
    return RoundTowardZero<Integer>(std::round(value));
}

// floor(x + 0.5), with the sum in the precision of the argument.
template<std::signed_integral Integer = int, std::floating_point Real>
Integer RoundHalfUp(Real value)
{
    return RoundDown<Integer>(value + Real{0.5});
}

// Keeps that many decimals: 0.125 gives 0.12 at two.
inline double RoundHalfToEvenAt(double value, int decimals)
{
    const double scale = std::pow(10.0, decimals);
    return std::isfinite(value * scale) ? std::nearbyint(value * scale) / scale : value;
}

} // namespace engine
