/*
 * Registers the curve asset's class and holds the value look-ups that need the engine's list and
 * random helpers.
 */
#include "client/common/TuningValues.h"

#include "engine/base/Lists.h"
#include "engine/core/Random.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(AnimationCurveAsset);

std::string HorizontalStringList::GetValueAt(int index) const
{
    if (values.empty())
        return {};
    // With three values, index 5 gives the third.
    return index < std::ssize(values) ? At(values, index) : values.back();
}

float MinMaxRange::GetRandomValue() const
{
    return Random().Between(minRange, maxRange);
}
