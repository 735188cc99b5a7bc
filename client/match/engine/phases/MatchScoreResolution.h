#pragma once

#include "client/match/engine/phases/MatchPhase.h"

// After every pitch: the half inning goes on, or the sides switch.
class MatchScoreResolution : public MatchPhase {
public:
    using MatchPhase::MatchPhase;

    void OnStart() override;
    MatchPhases OnUpdate() override { return m_phase; }

private:
    void EndHalfInning() const;
    void TrackScoreProgress() const;

    MatchPhases m_phase = MatchPhases::TURN_SETUP;
};

// Writes the result down and leaves the field. No phase follows it.
class MatchEnd : public MatchPhase {
public:
    using MatchPhase::MatchPhase;

    void OnStart() override;
    MatchPhases OnUpdate() override { return MatchPhases::END; }

private:
    void RecordResult() const;
    static Routine DelayAndReturnToUI();

    RoutineHandle m_returnToUIRoutine;
};
