#pragma once

#include "client/match/engine/phases/MatchPhase.h"

// The score grid, before every half inning and at the end of the match.
class MatchScoreIntro : public MatchPhase {
public:
    using MatchPhase::MatchPhase;

    void OnStart() override;
    MatchPhases OnUpdate() override;

private:
    Routine ScoreSequence();
    Routine AnnounceChangeOfSides();
    void ClearLastTurn() const;
    void ShowScoreBoard(bool isOver) const;
    // What a new player must hear before it. Terms, and none in any later match.
    std::vector<std::string> LessonOfHalfInning() const;
    Routine LetMascotSay(std::vector<std::string> terms, bool fromTheRight);
    void OnBoardHidden() const;
    void UpdateBallGuide() const;
    void HandOver();

    MatchPhases m_currentPhase = MatchPhases::SCORE_INTRO;
    bool m_wasTouched = false;
};
