#pragma once

#include "client/match/engine/phases/MatchPhase.h"

class TutorialHUD;

// A new player's first, scripted match: swing, hit, hit to the left, hit to the right. It never gives the match back,
// and leaves without results.
class MatchTutorial : public MatchPhase {
public:
    using MatchPhase::MatchPhase;

    void OnStart() override;
    MatchPhases OnUpdate() override;
    void OnBatSwing() override { m_hasSwung = true; }
    void OnStrike() override { m_wasStrike = true; }
    void OnScore(int /*doorIndex*/, ScoreTypes scoreType) override { m_score = scoreType; }

private:
    struct WallLesson;

    Routine TutorialSteps();
    Routine WatchVideo();
    void StartWithRules();
    Routine Welcome();
    Routine TeachSwinging();
    Routine TeachHitting();
    Routine IntroduceOutWalls();
    Routine TeachWalls(const WallLesson&);
    Routine SayGoodbye();

    // The hitting lesson has no wall lesson.
    Routine WaitForBallHits(int count, float delay, const WallLesson*);
    // Throws one pitch, and leaves its outcome in `m_score`: none for a miss.
    Routine WaitForHit();
    void Score(ScoreTypes) const;
    void BringNextBatter() const;

    Routine CustomDistributeWalls(const WallLesson&);
    Routine ShowOutGuide(const WallLesson&);
    Routine ShowHitPanelPresentation(int index);
    Routine ShowSwingInAreaGuide();

    TutorialHUD& Overlay() const;
    void Say(const std::string& text, float seconds) const;
    Routine WaitForTouch();

    bool m_wasTouched = false;
    bool m_hasSwung = false;
    bool m_wasStrike = false;
    bool m_hasWatchedVideo = false;
    std::optional<ScoreTypes> m_score;
};
