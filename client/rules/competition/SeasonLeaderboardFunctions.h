#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/SeasonTournamentFunctions.h"
#include "client/rules/core/state/TeamLeaderboardData.h"

namespace GameServer {

struct ClubStateData;

// Turns the standings of a season's round into boards to show.
class SeasonLeaderboardFunctions : public TuningFacade<SeasonLeaderboardFunctions> {
public:
    struct SeasonLeaderboardEntry {
        TeamLeaderboardEntry entryData;
        // Into the leaderboard's cached teams.
        int teamInfoIndex = SimUtil::SimState::Entry::kNoTeamInfo;
        MatchRecord record;

        // Null while clubs are off, and for a team without one.
        std::shared_ptr<ClubStateData> ClanData() const;
        std::string ToString() const;
    };

    struct SeasonLeaderboardData {
        // The rows of the full board, of which `entries` may be a window.
        int actualSize = 0;
        std::vector<SeasonLeaderboardEntry> entries;
        int userIndex = 0;
        int userRank = 0;
        // The last rank that is promoted, and the last that is not demoted.
        int promotion = 0;
        int demotion = 0;
        std::string id;

        const SeasonLeaderboardEntry& GetUserLeaderboardEntry() const;
    };

    class SeasonLeaderboard {
    public:
        static constexpr double kStoredScore = -1;

        SeasonLeaderboard(std::shared_ptr<const TuningData>, SeasonTournamentFunctions::SeasonTournament);

        // None when the kit holds no entry for the tournament. A score that comes with a record is always meant as a
        // score, because a loss by one run makes -1 too.
        std::optional<SeasonLeaderboardData> GetLeaderboard(std::string_view tournamentId, DateTime time,
                                                            double userScore = kStoredScore,
                                                            const std::optional<MatchRecord>& userRecord = {}) const;
        std::optional<SeasonLeaderboardData> GetLeaderboardNearUser(std::string_view leaderboardId, DateTime time,
                                                                    int numEntries) const;
        // The thresholds are the active tournament's, whichever round the standings are of.
        SeasonLeaderboardData CreateLeaderboard(const SimUtil::SimState& tournamentState) const;
        // Index and rank are -1 for a player who is not on it.
        static SeasonLeaderboardData CreateLeaderboard(std::string_view leaderboardId, const TeamLeaderboardData&);

        // These three cut the boards that they are given. A window that does not fit, or a board without the player,
        // raises a LookupError.
        static SeasonLeaderboardData& ModifyLeaderboardNearUser(SeasonLeaderboardData&, int numEntries, int padBelow,
                                                                int padAbove);
        static SeasonLeaderboardData& ModifyLeaderboardWithRanks(SeasonLeaderboardData&, int topRank, int count,
                                                                 bool appendUser);
        // Where the player's move begins: the present neighbours, and among them the player's old row.
        static SeasonLeaderboardData CreateDisplayLeaderboard(SeasonLeaderboardData& last,
                                                              SeasonLeaderboardData& current, int lbSize);

        bool ShouldAlwaysShowAtRank(int userRank) const;

    private:
        std::shared_ptr<const TuningData> m_tuning;
        SeasonTournamentFunctions::SeasonTournament m_tournamentFunctions;
    };

    using TuningFacade::TuningFacade;

    SeasonLeaderboard Season() const { return {m_tuning, SeasonTournamentFunctions(m_tuning).Season()}; }
};

} // namespace GameServer
