#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/match/engine/phases/MatchPhase.h"

// A new player's first, scripted match.
class MatchTutorial : public MatchPhase {
public:
    using MatchPhase::MatchPhase;

    void OnStart() override { NotYetBuilt("MatchTutorial"); }
    MatchPhases OnUpdate() override { return MatchPhases::TUTORIAL; }
};
