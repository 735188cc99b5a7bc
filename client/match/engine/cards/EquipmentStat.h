#pragma once

#include "client/match/engine/cards/NumericUpgrade.h"
#include "engine/base/Ref.h"

class BaseEquipmentData;

// One row of an item's stats, as the screens show it.
struct EquipmentStat {
    // A term.
    std::string name;
    NumericUpgrade numericUpgrade;
    int level = 0;
    std::string infoButtonDescriptionLocalized;
    Ref<BaseEquipmentData> equipmentData;
};
