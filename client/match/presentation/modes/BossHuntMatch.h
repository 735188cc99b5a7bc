#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/match/engine/phases/MatchSetup.h"

class BossHuntMatchSetup : public MatchSetup {
public:
    using MatchSetup::MatchSetup;

    void OnStart() override { NotYetBuilt("BossHuntMatchSetup"); }
    MatchPhases OnUpdate() override { return MatchPhases::BOSS_HUNT_MATCH_LOOP; }
};

class BossHuntMatchLoop : public MatchPhase {
public:
    using MatchPhase::MatchPhase;

    void OnStart() override { NotYetBuilt("BossHuntMatchLoop"); }
    MatchPhases OnUpdate() override { return MatchPhases::BOSS_HUNT_MATCH_LOOP; }
};
