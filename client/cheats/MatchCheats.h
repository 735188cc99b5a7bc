#pragma once

#include "client/cheats/Cheat.h"
#include "client/match/engine/ScoreTypes.h"

#include <deque>

namespace Vantor::ScorcherCheats {

// What a developer can force on a match. It outlasts the match.
class MatchCheats : public Cheat {
public:
    static void QueueNextHit(ScoreTypes type) { NextHitDoors.push_back(type); }
    static std::optional<ScoreTypes> TakeNextHitDoor();

    std::vector<CheatEntry> Entries() override;

    // Each is the type of all doors of one at-bat.
    static inline std::deque<ScoreTypes> NextHitDoors;
    static inline int ExtraBonusPitchWalls = 0;
    static inline bool AlwaysShowIntenseMoment = false;

private:
    BOOST_DESCRIBE_CLASS(MatchCheats, (Cheat), (), (), ())
};

} // namespace Vantor::ScorcherCheats

using Vantor::ScorcherCheats::MatchCheats;
