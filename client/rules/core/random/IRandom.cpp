/*
 * Derives integer, Gaussian and triangular draws from the fractions that a concrete generator
 * supplies. Integers and triangular values use one fraction each; Gaussian values use two for a
 * pair and keep the second value in the state. One draw more or fewer shifts all that follow.
 */
#include "client/rules/core/random/IRandom.h"

#include "engine/base/Error.h"
#include "engine/base/Rounding.h"

#include <numbers>

namespace vantor::tech {

namespace {

int IntegerBetween(double fraction, int minValue, int maxValue)
{
    // Subtracting in int could overflow, so the width is taken in 64 bits.
    const auto width = static_cast<int32_t>(int64_t{maxValue} - minValue);
    // The lower end is added before the cut: for -5 to 5, a fraction of 0.45 gives -0.5 and so 0,
    // while cutting first would give -1.
    return RoundTowardZero(fraction * width + minValue);
}

} // namespace

IRandom::State IRandom::GetState() const
{
    if (!m_state)
        throw Error("This generator has no state record.");
    return *m_state;
}

int IRandom::Next()
{
    return Next(std::numeric_limits<int32_t>::max());
}

int IRandom::Next(int maxValue)
{
    return RoundTowardZero(NextDouble() * maxValue);
}

int IRandom::Next(int minValue, int maxValue)
{
    return IntegerBetween(NextDouble(), minValue, maxValue);
}

uint32_t IRandom::Next(uint32_t minValue, uint32_t maxValue)
{
    // The cut goes through 64 bits because results above the int range are valid here.
    return static_cast<uint32_t>(RoundTowardZero<int64_t>(NextDouble() * (maxValue - minValue) + minValue));
}

int IRandom::PeekNext(int minValue, int maxValue) const
{
    return IntegerBetween(PeekNextDouble(), minValue, maxValue);
}

double IRandom::NextDouble(double minValue, double maxValue)
{
    return (maxValue - minValue) * NextDouble() + minValue;
}

double IRandom::NextGauss(double mu, double sigma)
{
    // GetState throws before any number is drawn. The spare was stored unscaled, so it takes the
    // mu and sigma of this call.
    if (const std::optional<double> spare = GetState().nextGauss) {
        m_state->nextGauss.reset();
        return *spare * sigma + mu;
    }
    // Machines may differ in the last bit of these functions. What must agree everywhere takes the float form, whose
    // rounding drops 29 bits.
    const double angle = NextDouble() * (2 * std::numbers::pi);
    // Taken from 1 because a draw can be 0, whose logarithm is infinite. The angle must be drawn
    // first.
    const double radius = std::sqrt(-2 * std::log(1 - NextDouble()));
    m_state->nextGauss = radius * std::sin(angle);
    return radius * std::cos(angle) * sigma + mu;
}

double IRandom::NextTriangular(double low, double high, double mode)
{
    const double fraction = NextDouble();
    // For low 0, high 10 and mode 4 the branches meet at 0.4: a fraction of 0.1 gives 2, and 0.85
    // gives 7.
    if (fraction < (mode - low) / (high - low))
        return low + std::sqrt((high - low) * fraction * (mode - low));
    return high - std::sqrt((high - low) * (1 - fraction) * (high - mode));
}

} // namespace vantor::tech
