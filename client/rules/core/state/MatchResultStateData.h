/*
 * Holds a team's match results as plain data: the latest record, streaks, all-time records and two
 * career tables. The Boost.Describe lists at the end let generic code walk the fields by name, so
 * a field that is added to a struct but not to its list stays invisible there. After an older
 * document is read, Fixup has to run before the separate player and opponent numbers are used.
 */
#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/competition/MatchRecord.h"

namespace GameServer {

struct MatchResultStateData {
    struct AllTimeRecords {
        int WinStreak = 0;
        int PointsForInATurn = 0;
        int PointsAgainstInATurn = 0;
        int PointsForInAMatch = 0;
        int PointsAgainstInAMatch = 0;
        // Older documents keep [player, opponent] here. Fixup moves them into the fields below.
        std::optional<std::vector<int>> TotalPointsInAMatch;
        std::optional<std::vector<int>> BestMatchScoreDifferential;
        std::optional<std::vector<int>> WorstMatchScoreDifferential;
        int TotalPointsInAMatchPlayer = 0;
        int TotalPointsInAMatchOpponent = 0;
        int BestMatchScoreDifferentialPlayer = 0;
        int BestMatchScoreDifferentialOpponent = 0;
        int WorstMatchScoreDifferentialPlayer = 0;
        int WorstMatchScoreDifferentialOpponent = 0;
        int64_t CoinsWon = 0;

        void Fixup();
    };

    // A table with a row for each card. It names its own columns, so that their set can change.
    struct CareerStats {
        // The position of a name here is its column. With {"A", "B"}, looking up "B" gives 1.
        std::vector<std::string> statKeys;
        std::vector<int> playerStatsSum;
        // Nothing here ties the length of a row to statKeys, so check a found index against -1 and
        // against the row's size before using it.
        vtDictionary<std::string, std::vector<int>> playerStats;

        // -1 for an unknown name.
        int FindStatIndexByName(std::string_view name) const;
    };

    int AllMatchesPlayed = 0;
    MatchRecord result;
    int WinStreak = 0;
    std::vector<int> MatchHistory;
    AllTimeRecords allTimeRecords;
    CareerStats batterCareerStats;
    CareerStats pitcherCareerStats;
};
// Both the arrays and the numbers that replace them are listed, so that documents of either layout
// can be read.
BOOST_DESCRIBE_STRUCT(MatchResultStateData::AllTimeRecords, (),
                      (WinStreak, PointsForInATurn, PointsAgainstInATurn, PointsForInAMatch, PointsAgainstInAMatch,
                       TotalPointsInAMatch, BestMatchScoreDifferential, WorstMatchScoreDifferential,
                       TotalPointsInAMatchPlayer, TotalPointsInAMatchOpponent, BestMatchScoreDifferentialPlayer,
                       BestMatchScoreDifferentialOpponent, WorstMatchScoreDifferentialPlayer,
                       WorstMatchScoreDifferentialOpponent, CoinsWon))
BOOST_DESCRIBE_STRUCT(MatchResultStateData::CareerStats, (), (statKeys, playerStatsSum, playerStats))
BOOST_DESCRIBE_STRUCT(MatchResultStateData, (),
                      (AllMatchesPlayed, result, WinStreak, MatchHistory, allTimeRecords, batterCareerStats,
                       pitcherCareerStats))

} // namespace GameServer

// Keeps other source files from instantiating this template; the .cpp holds the one instantiation.
extern template const engine::Type& engine::TypeOf<GameServer::MatchResultStateData>();
