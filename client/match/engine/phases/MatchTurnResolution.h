#pragma once

#include "client/match/engine/phases/MatchPhase.h"

// From the release of the ball until its outcome has been shown. Only the first outcome counts.
class MatchTurnResolution : public MatchPhase {
public:
    using MatchPhase::MatchPhase;

    void OnStart() override;
    MatchPhases OnUpdate() override;
    void OnEnd() override;
    void OnScore(int doorIndex, ScoreTypes) override;
    void OnStrike() override;

private:
    void ResolveOut(int outValue);
    void ResolveHit(ScoreTypes);
    void ResolveStrike();
    void RecordHomeRun(int runners) const;
    void AnnounceHit(ScoreTypes) const;
    void CallStrike(bool isOut) const;
    void StrikeOut(int outValue) const;

    float m_timer = 0;
    bool m_canScore = false;
};
