#pragma once

#include "client/match/engine/abilities/EquipmentOperations.h"
#include "client/ui/collection/EquipmentStat.h"
#include "client/ui/collection/EquipmentTuning.h"

namespace GameServer {
struct EquipmentData;
}

class AbilityData;

// The effect of one item of equipment, with its strength at each level. So far only what the screens show of it.
class BaseEquipmentData : public Asset {
public:
    float GetDisplayEquipmentMultiplierForLevel(int cardLevel, bool mapProgress) const;
    std::string FormatDescription(const std::string& description, int cardLevel) const;
    std::vector<EquipmentStat> GetStatDetails(const EquipmentTuning::SerializableEquipment&,
                                              const GameServer::EquipmentData&);

    // A term.
    std::string statName;
    // False: it applies to the side that does not wear the item.
    bool appliesToOwner = true;
    NumericUpgrade multiplier;
    // Whether a stat's bar runs from mapMin to mapMax as the level runs from first to last.
    bool mapProgressBarPercentage = false;
    float mapMin = 0;
    float mapMax = 1;
    bool hasMaxSize = false;
    bool hasMinSize = false;
    float maxSize = 1;
    float minSize = 1;
    EquipmentOperations operation = EquipmentOperations::OpponentAbilityActivationChance;

private:
    BOOST_DESCRIBE_CLASS(BaseEquipmentData, (Asset),
                         (statName, appliesToOwner, multiplier, mapProgressBarPercentage, mapMin, mapMax, hasMaxSize,
                          hasMinSize, maxSize, minSize, operation),
                         (), ())
};

// A jersey's effect: a chance that its ability fires.
class JerseyAbilityEquipmentData : public BaseEquipmentData {
public:
    Ref<AbilityData> affectedAbility;

private:
    BOOST_DESCRIBE_CLASS(JerseyAbilityEquipmentData, (BaseEquipmentData), (affectedAbility), (), ())
};
