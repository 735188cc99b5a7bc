#pragma once

#include "client/Prelude.h"
#include "client/rules/core/random/IRandom.h"
#include "engine/math/Quaternion.h"
#include "engine/math/StandardGenerator.h"

namespace vantor::tech {

// The standard generator as an IRandom. It cannot look ahead and has no state record.
class sysRandom final : public IRandom {
public:
    // Seeded with the tick count.
    sysRandom();
    explicit sysRandom(int32_t seed)
        : m_rng(seed)
    {}

    using IRandom::NextDouble;
    double NextDouble() override { return m_rng.NextDouble(); }
    double PeekNextDouble() const override;

private:
    StandardGenerator m_rng;
};

} // namespace vantor::tech

using vantor::tech::sysRandom;

// Each takes one draw from the generator. A range that runs backwards is an ArgumentError.
namespace SystemRandomExtensions {

// Includes both ends.
int NextInt(StandardGenerator&, int minValue, int maxValue);
float NextFloat(StandardGenerator&, float minValue, float maxValue);
double NextDouble(StandardGenerator&, double minValue, double maxValue);

Vector2 InsideUnitCircle(StandardGenerator&);
Vector3 InsideUnitSphere(StandardGenerator&);
Vector3 OnUnitSphere(StandardGenerator&);
Quaternion RotationUniform(StandardGenerator&);
inline Quaternion Rotation(StandardGenerator& generator)
{
    return RotationUniform(generator);
}

} // namespace SystemRandomExtensions
