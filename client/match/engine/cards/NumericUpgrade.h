#pragma once

#include "client/Prelude.h"
#include "engine/data/Json.h"
#include "engine/data/Type.h"

#include <string>
#include <vector>

// A number that grows with the level of a card or an item. It is authored as a plain list, level 1 first.
class NumericUpgrade {
public:
    enum class ValueFormat { Float, Int };

    // A level past the last reads the last value, and an empty table reads 0. Throws LookupError for a level below 1.
    float GetUpgradeValue(int level) const;
    float GetMinUpgradeValue() const { return GetUpgradeValue(1); }
    float GetMaxUpgradeValue() const { return GetUpgradeValue(Length()); }
    float GetValueChangeAtLevelIncrease(int level, int levelChange) const;
    float GetSum() const;

    int Length() const { return static_cast<int>(upgradeValues.size()); }
    bool HasData() const { return Length() > 0; }
    bool IsUpgradeable() const { return Length() > 1; }

    std::string GetUpgradeValueAsString(int level) const;
    // "+5" or "-5", and empty for no change.
    std::string GetValueChangeAtLevelIncreaseAsString(int level, int levelChange) const;
    // Whole numbers for counting up, as t goes from 0 to 1. The change always has its sign.
    std::string GetUpgradeValueLerpAsString(int startLevel, int targetLevel, float t) const;
    std::string GetChangeValueLerpAsString(int startLevel, int targetLevel, float t) const;

    void FromJson(const Json&, Dialect);
    Json ToJson(Dialect) const;

    std::vector<float> upgradeValues;
    // Both are set when the table joins a card's CardUpgrades.
    std::string name = {};
    ValueFormat valueFormat = ValueFormat::Float;
};
