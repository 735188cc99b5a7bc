#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/match/engine/ScoreTypes.h"
#include "client/rules/competition/MatchStats.h"
#include "client/rules/core/commands/MatchResults.h"
#include "engine/render/Texture.h"

#include <array>

// What a match hands back. Every match resets and refills the one that the GameManager holds.
class PostMatchData {
public:
    struct HitData {
        ScoreTypes type = ScoreTypes::OUT;
        // The runs that it brought in, or an event mode's points.
        int score = 0;
        int bonus = 0;
    };
    using HitDataList = std::vector<HitData>;

    // As new, but for the screenshot.
    PostMatchData& Reset();

    void AddHit(ScoreTypes type, int score, int bonusScore) { hitdata.push_back({type, score, bonusScore}); }
    void AddMiss() { AddHit(ScoreTypes::STRIKE, 0, 0); }

    int Score() const;
    int BonusScore() const;
    int FinalScore() const { return Score() + BonusScore(); }
    int Hits() const;
    int Swings() const { return static_cast<int>(hitdata.size()); }
    int Misses() const { return Swings() - Hits(); }
    int Outs() const { return Count(ScoreTypes::OUT); }
    int Singles() const { return Count(ScoreTypes::SINGLE); }
    int Doubles() const { return Count(ScoreTypes::DOUBLE); }
    int Triples() const { return Count(ScoreTypes::TRIPLE); }
    // Only those with nobody on base.
    int HomeRuns() const { return CountHomeRuns(1); }
    int DoubleHomeRuns() const { return CountHomeRuns(2); }
    int TripleHomeRuns() const { return CountHomeRuns(3); }
    int GrandSlams() const { return CountHomeRuns(4); }
    int DoubleOuts() const { return Count(ScoreTypes::DOUBLE_OUT); }
    int TripleOuts() const { return Count(ScoreTypes::TRIPLE_OUT); }
    int Abilitys() const { return Count(ScoreTypes::ABILITY); }
    int Strikes() const { return Count(ScoreTypes::STRIKE); }

    // A forfeit decides, whatever the scores.
    bool forfeited() const { return forfeitedByPlayerIndex == 0; }
    bool opponentForfeited() const { return forfeitedByPlayerIndex == 1; }
    bool victory() const;
    bool tie() const;

    // What the match counted for the quests, by the names that the backend knows.
    vtDictionary<std::string, int64_t> PostMatchStats() const;

    Ref<Texture> screenshot;
    bool disconnected = false;
    // Also the side that a lost connection is blamed on.
    std::optional<uint16_t> forfeitedByPlayerIndex;
    bool skipResultsScreen = false;
    // "normal", "forfeit", or the verdict on a lost connection.
    std::string resultType = "normal";
    // An ordinary match notes the home runs of both sides, an event mode every swing.
    HitDataList hitdata;
    // The results screen puts the rules' answer here.
    std::optional<GameServer::MatchResults> results;
    std::array<GameServer::MatchStats, 2> playersMatchStats;

private:
    int Count(ScoreTypes) const;
    int CountHomeRuns(int runs) const;
};
