/*
 * Seeds the default generator from the tick count and turns a draw from a StandardGenerator into a
 * number in a range, a point or a rotation. The numeric helpers check the range and then scale
 * NextDouble. The geometric ones use one Next as the seed of a temporary RandomGenerator, so the
 * caller's generator moves on by the same amount however many values the shape needs.
 */
#include "client/rules/core/random/sysRandom.h"

#include "engine/base/Error.h"
#include "engine/base/Rounding.h"
#include "engine/core/Clock.h"
#include "engine/math/RandomGenerator.h"

namespace vantor::tech {

sysRandom::sysRandom()
    : sysRandom(Clock::TickCount())
{}

double sysRandom::PeekNextDouble() const
{
    throw Error("PeekNextDouble is not implemented for the standard generator.");
}

} // namespace vantor::tech

namespace SystemRandomExtensions {

namespace {

void CheckRange(double minValue, double maxValue)
{
    if (minValue > maxValue)
        throw ArgumentError("minValue must be less than or equal to maxValue.");
}

} // namespace

int NextInt(StandardGenerator& generator, int minValue, int maxValue)
{
    CheckRange(minValue, maxValue);
    // Computed in double, so that a wide range cannot overflow an int. The + 1 brings maxValue
    // within reach: for 1 to 6 the count is 6, and a draw of 0.99 gives 1 + 5 = 6.
    const double count = static_cast<double>(maxValue) - minValue + 1;
    return static_cast<int>(minValue + RoundTowardZero<int64_t>(generator.NextDouble() * count));
}

float NextFloat(StandardGenerator& generator, float minValue, float maxValue)
{
    CheckRange(minValue, maxValue);
    return (maxValue - minValue) * static_cast<float>(generator.NextDouble()) + minValue;
}

double NextDouble(StandardGenerator& generator, double minValue, double maxValue)
{
    CheckRange(minValue, maxValue);
    return (maxValue - minValue) * generator.NextDouble() + minValue;
}

Vector2 InsideUnitCircle(StandardGenerator& generator)
{
    return RandomGenerator(generator.Next()).PointInCircle();
}

Vector3 InsideUnitSphere(StandardGenerator& generator)
{
    return RandomGenerator(generator.Next()).PointInSphere();
}

Vector3 OnUnitSphere(StandardGenerator& generator)
{
    return RandomGenerator(generator.Next()).PointOnSphere();
}

Quaternion RotationUniform(StandardGenerator& generator)
{
    return RandomGenerator(generator.Next()).Rotation();
}

} // namespace SystemRandomExtensions
