#pragma once

#include "client/match/presentation/modes/GameModeMatch.h"

class PennantRaceMatchSetup : public GameModeMatchSetup {
public:
    using GameModeMatchSetup::GameModeMatchSetup;

    MatchPhases OnUpdate() override { return MatchPhases::PENNANT_RACE_MATCH_LOOP; }
};

// Each door is an out, gives points, or multiplies what the match has brought so far.
class PennantRaceMatchLoop : public GameModeMatchLoop {
public:
    using GameModeMatchLoop::GameModeMatchLoop;

    MatchPhases OnUpdate() override { return MatchPhases::PENNANT_RACE_MATCH_LOOP; }

private:
    struct Gain {
        int points = 0;
        int extraPoints = 0;
        std::string text;
    };

    const PennantRaceGameModeData& Mode() const;
    const GameModeData::PitchRound& Round(int index) const override { return Mode().rounds.at(index); }
    void SendInBatter() override;
    Routine PrepareRound(int index) override;
    void Score(Ref<Door>, ScoreTypes) override;
    float SecondsAfterStrike() const override { return 1; }
    void AddDebugScore() override;

    Gain GetScores(const DoorScoreModifier&);
};
