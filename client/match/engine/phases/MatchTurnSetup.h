#pragma once

#include "client/match/engine/phases/MatchPhase.h"

// Makes the field ready for a pitch. An empty plate means a new at-bat, and no strikes its first pitch.
class MatchTurnSetup : public MatchPhase {
public:
    using MatchPhase::MatchPhase;

    void OnStart() override;
    MatchPhases OnUpdate() override { return m_done ? MatchPhases::TURN : MatchPhases::TURN_SETUP; }
    void OnEnd() override { m_done = false; }

private:
    Routine SetUpTurn();
    void BeginHalfInning() const;
    void ReportTutorialProgress() const;
    void CallUpBatter() const;
    void TakePositions() const;
    Routine PresentHalfInning();
    void LoadExtraInningRunners(int count) const;
    void BeginAtBat() const;
    void ShowBattingAids() const;
    Routine PresentVersus();

    int m_previousTotalInnings = 0;
    bool m_done = false;
};
