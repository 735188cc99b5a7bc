#pragma once

#include "client/Prelude.h"
#include "client/match/engine/MatchPhases.h"
#include "client/match/engine/ScoreTypes.h"
#include "client/session/GameServerManager.h"
#include "engine/core/Routine.h"

class MatchManager;

// One state of a match. The manager makes one of each when it wakes; their routines run on the manager.
class MatchPhase : public Tracked {
public:
    explicit MatchPhase(Ref<MatchManager> match)
        : m_match(match)
    {}

    // The manager's CurrentMatchPhase still names the phase that is being left.
    virtual void OnStart() = 0;
    // Answers the phase that it wants next: its own, to stay.
    virtual MatchPhases OnUpdate() = 0;
    virtual void OnEnd() {}

    // What the playfield reports to the current phase. The index of the home-run door, and of a catch, is -1.
    virtual void OnBallPitched() {}
    virtual void OnScore(int /*doorIndex*/, ScoreTypes) {}
    virtual void OnStrike() {}
    virtual void OnBatSwing() {}
    virtual void OnBatHit() {}

protected:
    static auto GameState() { return gamestate(); }

    // For a pitch that the player missed.
    std::string_view WhyMissed() const;
    void CallMiss() const;

    const Ref<MatchManager> m_match;
};
