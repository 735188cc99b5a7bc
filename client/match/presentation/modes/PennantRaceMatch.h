#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/match/engine/phases/MatchPhase.h"

class PennantRaceMatchSetup : public MatchPhase {
public:
    using MatchPhase::MatchPhase;

    void OnStart() override { NotYetBuilt("PennantRaceMatchSetup"); }
    MatchPhases OnUpdate() override { return MatchPhases::PENNANT_RACE_MATCH_LOOP; }
};

class PennantRaceMatchLoop : public MatchPhase {
public:
    using MatchPhase::MatchPhase;

    void OnStart() override { NotYetBuilt("PennantRaceMatchLoop"); }
    MatchPhases OnUpdate() override { return MatchPhases::PENNANT_RACE_MATCH_LOOP; }
};
