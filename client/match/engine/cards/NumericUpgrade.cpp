/*
 * Reads a list of numbers by level and turns values and differences into text. The differences and
 * texts all rest on GetUpgradeValue, so its treatment of high levels and empty tables holds for
 * them too.
 */
#include "client/match/engine/cards/NumericUpgrade.h"

#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/base/Rounding.h"
#include "engine/data/JsonMapping.h"
#include "engine/data/TypeOf.h"

#include <numeric>

namespace {

std::string WithSign(auto change)
{
    // A negative number brings its own minus sign. Zero gets a plus: "+0".
    return (change < 0 ? "" : "+") + ToText(change);
}

} // namespace

float NumericUpgrade::GetUpgradeValue(int level) const
{
    // With {10, 20, 30}, level 2 reads index 1, which is 20, and level 5 is cut to 3 and reads 30.
    return HasData() ? At(upgradeValues, std::min(level, Length()) - 1) : 0;
}

float NumericUpgrade::GetValueChangeAtLevelIncrease(int level, int levelChange) const
{
    return GetUpgradeValue(level + levelChange) - GetUpgradeValue(level);
}

float NumericUpgrade::GetSum() const
{
    return std::accumulate(upgradeValues.begin(), upgradeValues.end(), 0.0f);
}

std::string NumericUpgrade::GetUpgradeValueAsString(int level) const
{
    return ToText(GetUpgradeValue(level));
}

std::string NumericUpgrade::GetValueChangeAtLevelIncreaseAsString(int level, int levelChange) const
{
    const float change = GetValueChangeAtLevelIncrease(level, levelChange);
    return change == 0 ? "" : WithSign(change);
}

std::string NumericUpgrade::GetUpgradeValueLerpAsString(int startLevel, int targetLevel, float t) const
{
    // From 20 to 30 at t = 0.55 the sum is 25.5, shown as 25.
    const float change = GetValueChangeAtLevelIncrease(startLevel, targetLevel - startLevel);
    return ToText(RoundTowardZero(GetUpgradeValue(startLevel) + change * t));
}

std::string NumericUpgrade::GetChangeValueLerpAsString(int startLevel, int targetLevel, float t) const
{
    return WithSign(RoundTowardZero(GetValueChangeAtLevelIncrease(startLevel, targetLevel - startLevel) * t));
}

void NumericUpgrade::FromJson(const Json& json, Dialect dialect)
{
    // Only the values are stored; name and format are not part of the JSON.
    upgradeValues = ReadJson<std::vector<float>>(json, dialect);
}

Json NumericUpgrade::ToJson(Dialect dialect) const
{
    return WriteJson(upgradeValues, dialect);
}
