#pragma once

#include "client/match/engine/ScoreTypes.h"
#include "engine/data/Json.h"
#include "engine/data/Type.h"

#include <vector>

// The weight with which a batter's hit door becomes one of that type. It is authored as a pair: ["SINGLE", 60].
struct SerializableDoorChance {
    void FromJson(const Json&, Dialect);
    Json ToJson(Dialect) const;

    ScoreTypes type = ScoreTypes::OUT;
    int chance = 0;
};

using SerializableDoorChanceList = std::vector<SerializableDoorChance>;
