#pragma once

#include "client/match/presentation/modes/GameModeMatch.h"

class HomerunDerbyMatchSetup : public GameModeMatchSetup {
public:
    using GameModeMatchSetup::GameModeMatchSetup;

    MatchPhases OnUpdate() override { return MatchPhases::HOMERUN_DERBY_MATCH_LOOP; }
};

// Only home runs score.
class HomerunDerbyMatchLoop : public GameModeMatchLoop {
public:
    using GameModeMatchLoop::GameModeMatchLoop;

    void OnStart() override;
    MatchPhases OnUpdate() override { return MatchPhases::HOMERUN_DERBY_MATCH_LOOP; }

private:
    const HomerunDerbyGameModeData& Mode() const;
    const GameModeData::PitchRound& Round(int index) const override { return Mode().rounds.at(index); }
    void SendInBatter() override;
    Routine PrepareRound(int index) override;
    void Score(Ref<Door>, ScoreTypes) override;
    float SecondsAfterStrike() const override { return 0; }
    void AddDebugScore() override;

    void PlaceRamps(const std::vector<float>& scales) const;
    int DrawMultiplier();
    void Celebrate(Ref<Door>) const;
};
