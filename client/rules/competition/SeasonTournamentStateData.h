#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/competition/MatchRecord.h"
#include "client/rules/competition/SeasonTournamentTuningData.h"
#include "engine/base/DateTime.h"

namespace GameServer {

struct MatchmakeTeamData;

// The player's place on the leaderboard of one round.
struct SeasonTournamentEntry {
    enum class ScoringMode { CoinsWon, MatchRecord };
    BOOST_DESCRIBE_NESTED_ENUM(ScoringMode, CoinsWon, MatchRecord)

    // The key of the round's schedule.
    std::string tuningId;
    int64_t randomSeedLong = 0;
    // Both as they were when the entry was made.
    int divisionIndex = 0;
    int64_t trophyCount = 0;
    DateTime StartTime;
    TimeSpan Duration;
    DateTime EndTime;
    int MaxGames = 0;
    double userScore = 0;
    MatchRecord userRecord;
    ScoringMode scoringMode = ScoringMode::CoinsWon;
};
BOOST_DESCRIBE_STRUCT(SeasonTournamentEntry, (),
                      (tuningId, randomSeedLong, divisionIndex, trophyCount, StartTime, Duration, EndTime, MaxGames,
                       userScore, userRecord, scoringMode))

struct SeasonTournamentSubStateData {
    // By the id of the round's leaderboard.
    vtDictionary<std::string, SeasonTournamentEntry> tournaments;
    std::string ActiveTournamentId;
    int LeagueIndex = 0;
    std::string LastViewedTournamentId;
    DateTime LastViewedTournamentTime;
    double LastViewedTournamentPoints = 0;
    MatchRecord LastViewedTournamentRecord;
    DateTime FirstStartTime;
    // By leaderboard. Not stored.
    vtDictionary<std::string, std::vector<std::shared_ptr<MatchmakeTeamData>>> Teams;

    bool IsActive(std::string_view tournamentId, DateTime now) const;
    // From here on the empty id stands for the active tournament, and tick 0 for the server's time. One that is not
    // known starts and ends at tick 0, has -1 tick remaining and so is complete.
    DateTime GetStartTime(std::string_view tournamentId) const;
    DateTime GetEndTime(std::string_view tournamentId) const;
    TimeSpan GetTimeRemaining(std::string_view tournamentId, DateTime now) const;
    bool IsComplete(std::string_view tournamentId, DateTime now) const;
    bool HasCompletedTournaments() const;

private:
    const SeasonTournamentEntry* FindEntry(std::string_view tournamentId) const;
};
BOOST_DESCRIBE_STRUCT(SeasonTournamentSubStateData, (),
                      (tournaments, ActiveTournamentId, LeagueIndex, LastViewedTournamentId, LastViewedTournamentTime,
                       LastViewedTournamentPoints, LastViewedTournamentRecord, FirstStartTime))

struct SeasonTournamentStateData {
    struct RoundState {
        // The season's id.
        std::string tournamentStateKey;
        std::string leaderboardKey;
        SeasonTournamentTuningData::RoundFormat format{};
        bool qualified = false;
        bool finalized = false;
    };

    SeasonTournamentSubStateData tournamentState;
    std::vector<RoundState> Rounds;
    // Indexes of rounds. The rules start a season with -1, for none, in both.
    int QualifiedRound = 0;
    int FailedQualificationRound = 0;
    std::string Difficulty;
    std::string ActiveTuningId;
    // Empty until the player enters.
    std::string ActiveSeasonId;

    bool HasQualified() const { return QualifiedRound != -1; }
    bool HasFailedQualificationRound() const { return FailedQualificationRound != -1; }
};
BOOST_DESCRIBE_STRUCT(SeasonTournamentStateData::RoundState, (),
                      (tournamentStateKey, leaderboardKey, format, qualified, finalized))
BOOST_DESCRIBE_STRUCT(SeasonTournamentStateData, (),
                      (tournamentState, Rounds, QualifiedRound, FailedQualificationRound, Difficulty, ActiveTuningId,
                       ActiveSeasonId))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::SeasonTournamentStateData>();
