#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/state/TeamLeaderboardData.h"

namespace GameServer {

struct TournamentTuningData;

// A polled board of teams. Each class that derives from this has the static members to itself.
template<class Document>
struct LeaderboardStateData {
    // As last fetched, or null.
    static inline std::shared_ptr<Document> Instance;
    // While it is off, every question is answered as if there were no board.
    static inline bool Enabled = true;

    std::shared_ptr<TeamLeaderboardData> Prev;
    std::shared_ptr<TeamLeaderboardData> Current;

    static void Reload();
    static bool IsCurrentLeagueIndexAvailable() { return MyTeam() != nullptr; }

    // The board that the current team last looked at, in this run or an earlier one, or null.
    static std::shared_ptr<TeamLeaderboardData> LastViewed();
    static void SetLastViewed(std::shared_ptr<TeamLeaderboardData>);

protected:
    static const TeamLeaderboardData* CurrentBoard();
    static const TeamLeaderboardEntry* MyTeam();

    BOOST_DESCRIBE_CLASS(LeaderboardStateData, (), (Prev, Current), (), ())
};

// A board whose teams climb through the leagues of a tuning document.
template<class Document>
struct LeagueLeaderboardStateData : LeaderboardStateData<Document> {
    // Both are 0 without a board.
    static int GetCurrentLeagueIndex();
    static int GetLeagueCount();

    static const std::string& GetLeagueClientAssetId(const TournamentTuningData&);
    static const std::string& GetLeagueClientAssetIdForLeagueIndex(const TournamentTuningData&, int index);
    static const std::string& GetLeagueKeyByIndex(const TournamentTuningData&);
    // The key of the reward in the current league. Empty for a rank that earns none.
    static std::string GetRewardForRank(const TournamentTuningData&, int64_t rank);

    BOOST_DESCRIBE_CLASS(LeagueLeaderboardStateData, (LeaderboardStateData<Document>), (), (), ())
};

struct TeamLeaderboardStateData : LeagueLeaderboardStateData<TeamLeaderboardStateData> {
    static constexpr const char* kLastViewedKey = "_LastViewedWeeklyLeaderboard";

    BOOST_DESCRIBE_CLASS(TeamLeaderboardStateData, (LeagueLeaderboardStateData), (), (), ())
};

struct GameModeLeaderboardStateData : LeagueLeaderboardStateData<GameModeLeaderboardStateData> {
    static constexpr const char* kLastViewedKey = "_LastViewedGameModeLeaderboard";

    BOOST_DESCRIBE_CLASS(GameModeLeaderboardStateData, (LeagueLeaderboardStateData), (), (), ())
};

struct MetagameLeaderboardStateData : LeaderboardStateData<MetagameLeaderboardStateData> {
    static constexpr const char* kLastViewedKey = "_LastViewedMetagameLeaderboard";

    vtDictionary<std::string, int64_t> RewardPot;

    // Both are 0 unless the player is on the current board.
    static int GetCurrentLeagueRank();
    static int GetLastViewedLeagueRank();

    // Sorts the two lists of `Instance` anew, by rank. That of a missing board is empty.
    static void UpdateSortedTeams();
    const std::vector<MetagameLeaderboardEntry>& CurrentSortedTeams() const { return m_currentSortedTeams; }
    const std::vector<MetagameLeaderboardEntry>& LastViewedSortedTeams() const { return m_lastViewedSortedTeams; }

private:
    std::vector<MetagameLeaderboardEntry> m_currentSortedTeams;
    std::vector<MetagameLeaderboardEntry> m_lastViewedSortedTeams;

    BOOST_DESCRIBE_CLASS(MetagameLeaderboardStateData, (LeaderboardStateData), (RewardPot), (), ())
};

} // namespace GameServer
