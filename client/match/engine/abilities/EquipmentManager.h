#pragma once

#include "client/Prelude.h"
#include "engine/base/Ref.h"

#include <string>

class AbilityData;
class MatchManager;
enum class EquipmentOperations;

// The answer to which effect applies to a side. So far only what the match reads.
struct EquipmentHandler {
    float GetMultiplier() const;
    float GetMax() const;
    float GetMin() const;

    // False when none applies.
    bool Valid = false;
};

// The effects of what both sides wear. So far only what the match calls.
class EquipmentManager {
public:
    void Setup(Ref<MatchManager>);
    EquipmentHandler GetEquipment(EquipmentOperations, int playerIndex) const;
    // What equipment adds to the chance of a card's ability, in percentage points.
    float GetAbilityChanceCalculation(Ref<AbilityData>, const std::string& cardId, int playerIndex) const;
};
