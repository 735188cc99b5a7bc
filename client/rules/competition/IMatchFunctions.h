#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/MatchStats.h"
#include "client/rules/core/state/MatchResultStateData.h"

namespace GameServer {

// The records of either side. A side only says where it keeps them.
class IMatchFunctions {
public:
    using AllTimeRecords = MatchResultStateData::AllTimeRecords;
    using CareerStats = MatchResultStateData::CareerStats;
    // Of one match: the side's own, then its opponent's.
    using Scores = std::pair<int, int>;

    virtual ~IMatchFunctions() = default;

    // The trophies won in that world, and the most that it gives.
    virtual std::pair<int64_t, int64_t> GetTrophyWorldProgress(int worldIndex) const = 0;
    virtual bool HasMatchInProgress() const = 0;

    virtual MatchRecord GetMatchRecord() const = 0;
    int Wins() const { return GetMatchRecord().Wins; }
    int Draws() const { return GetMatchRecord().Draws; }
    int Losses() const { return GetMatchRecord().Losses; }
    int GamesPlayed() const { return GetMatchRecord().GamesPlayed(); }

    int64_t GetTotalCoinsWon() const { return Records().CoinsWon; }
    int GetLongestWinStreak() const { return Records().WinStreak; }
    int GetMostPointsForInATurn() const { return Records().PointsForInATurn; }
    int GetMostPointsAgainstInATurn() const { return Records().PointsAgainstInATurn; }
    int GetMostPointsForInAMatch() const { return Records().PointsForInAMatch; }
    int GetMostPointsAgainstInAMatch() const { return Records().PointsAgainstInAMatch; }
    Scores GetMostTotalPointsInAMatch() const;
    Scores GetBestScoreDifferential() const;
    Scores GetWorstScoreDifferential() const;

    // The columns as they are stored; the present ones for a career that names none.
    std::vector<std::string> GetBatterStatKeys() const;
    std::vector<std::string> GetPitcherStatKeys() const;
    // In the present columns, under the card id "team".
    MatchStats::BatterStats GetBattersStatRowSum() const;
    MatchStats::PitcherStats GetPitchersStatRowSum() const;

    // Appends a row that was stored under `keys` in the order of `enumKeys`. What it lacks is 0.
    static void FixupStatRow(const std::vector<int>& stats, const std::vector<std::string>& keys,
                             const std::vector<std::string>& enumKeys, std::vector<int>& statRow);

protected:
    virtual AllTimeRecords Records() const = 0;
    virtual CareerStats BatterCareer() const = 0;
    virtual CareerStats PitcherCareer() const = 0;
};

} // namespace GameServer
