#pragma once

#include "client/common/vtDictionary.h"
#include "client/match/engine/abilities/EquipmentOperations.h"
#include "engine/base/Ref.h"

#include <array>
#include <string>

class AbilityData;
class BaseEquipmentData;

// One item's effect, at the level at which it is worn.
struct EquipmentHandler {
    // 0 when none applies.
    float GetMultiplier() const;
    // Infinite where the effect has no bound.
    float GetMax() const;
    float GetMin() const;

    Ref<BaseEquipmentData> Data;
    int Level = -1;
    // False when none applies.
    bool Valid = false;
};

// The effects of what both sides wear. A side has one effect for each operation: the later item wins.
class EquipmentManager {
public:
    // Takes what they wear now, for the whole match.
    void Setup();
    void Wear(int owningPlayer, Ref<BaseEquipmentData>, int level);

    // The effect that applies to that side, whoever wears it. Of two, the local player's.
    EquipmentHandler GetEquipment(EquipmentOperations, int playerIndex) const;
    // What equipment adds to the chance of a card's ability, in percentage points.
    float GetAbilityChanceCalculation(Ref<AbilityData>, const std::string& cardId, int playerIndex) const;

private:
    // The local player's, then the opponent's.
    std::array<vtDictionary<EquipmentOperations, EquipmentHandler>, 2> m_worn;
};
