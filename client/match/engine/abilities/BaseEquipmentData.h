#pragma once

#include "client/match/engine/abilities/EquipmentOperations.h"
#include "client/match/engine/cards/EquipmentStat.h"
#include "client/match/engine/cards/EquipmentTuning.h"

namespace GameServer {
struct EquipmentData;
}

class AbilityData;

// The effect of one item of equipment, with its strength at each level.
class BaseEquipmentData : public Asset {
public:
    bool CanApplyToPlayer(int owningPlayer, int playerIndex) const
    {
        return appliesToOwner == (owningPlayer == playerIndex);
    }

    // What the match reckons with.
    virtual float GetMultiplier(int cardLevel) const { return multiplier.GetUpgradeValue(cardLevel); }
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

// For an operation that takes a factor. It is authored and shown like the others, as the percent that it takes away.
class ReductionEquipmentData : public BaseEquipmentData {
public:
    float GetMultiplier(int cardLevel) const override { return 1 - BaseEquipmentData::GetMultiplier(cardLevel) / 100; }

private:
    BOOST_DESCRIBE_CLASS(ReductionEquipmentData, (BaseEquipmentData), (), (), ())
};

// Makes some abilities fire more often.
class PlayerAbilityEquipmentData : public BaseEquipmentData {
public:
    // Only the first cards of the deck that have one of the abilities get the bonus.
    bool Affects(Ref<AbilityData>, const std::string& cardId, const std::vector<std::string>& deck) const;

    int maximumPlayersAffected = 3;
    // The names of their assets.
    std::vector<std::string> affectedPlayerAbilities;

private:
    BOOST_DESCRIBE_CLASS(PlayerAbilityEquipmentData, (BaseEquipmentData),
                         (maximumPlayersAffected, affectedPlayerAbilities), (), ())
};

// A jersey's effect: a chance that its ability fires.
class JerseyAbilityEquipmentData : public BaseEquipmentData {
public:
    Ref<AbilityData> affectedAbility;

private:
    BOOST_DESCRIBE_CLASS(JerseyAbilityEquipmentData, (BaseEquipmentData), (affectedAbility), (), ())
};
