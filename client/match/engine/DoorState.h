#pragma once

#include "client/Prelude.h"
#include "client/match/engine/ScoreTypes.h"
#include "engine/base/Ref.h"

class AbilityData;

struct DoorState {
    ScoreTypes scoreType = ScoreTypes::OUT;
    // In world units. Below 0.01 the door is hidden.
    float width = 0;
    // Shows "?" in place of its type.
    bool secret = false;
    Ref<AbilityData> ability;
    bool bonusPitch = false;
};
