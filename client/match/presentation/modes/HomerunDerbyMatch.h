#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/match/engine/phases/MatchPhase.h"

class HomerunDerbyMatchSetup : public MatchPhase {
public:
    using MatchPhase::MatchPhase;

    void OnStart() override { NotYetBuilt("HomerunDerbyMatchSetup"); }
    MatchPhases OnUpdate() override { return MatchPhases::HOMERUN_DERBY_MATCH_LOOP; }
};

class HomerunDerbyMatchLoop : public MatchPhase {
public:
    using MatchPhase::MatchPhase;

    void OnStart() override { NotYetBuilt("HomerunDerbyMatchLoop"); }
    MatchPhases OnUpdate() override { return MatchPhases::HOMERUN_DERBY_MATCH_LOOP; }
};
