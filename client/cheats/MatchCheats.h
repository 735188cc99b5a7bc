#pragma once

#include "client/match/engine/ScoreTypes.h"

#include <deque>

// What a developer can force on a match. It outlasts the match. So far only what the match reads.
class MatchCheats {
public:
    static std::optional<ScoreTypes> TakeNextHitDoor();

    // Each is the type of all doors of one at-bat.
    static inline std::deque<ScoreTypes> NextHitDoors;
    static inline int ExtraBonusPitchWalls = 0;
    static inline bool AlwaysShowIntenseMoment = false;
};
