/*
 * Answers questions about the player's place on the polled leaderboards and keeps the board that a
 * team last viewed. Questions go through CurrentBoard and MyTeam, which give null when there is
 * nothing to tell, and the callers turn that into 0. Last viewed boards go through a StoredBoard
 * for each kind of board, which caches one board in front of the preferences.
 */
#include "client/rules/core/state/LeaderboardStateData.h"

#include "client/backend_kit/Plugin.h"
#include "client/rules/core/tuning/TournamentTuningData.h"
#include "engine/base/Lists.h"
#include "engine/core/Engine.h"
#include "engine/data/JsonMapping.h"
#include "engine/device/Preferences.h"

namespace GameServer {

namespace {

const StartupHook kReloadWeekly{StartupHook::Reset, &TeamLeaderboardStateData::Reload};
const StartupHook kReloadGameMode{StartupHook::Reset, &GameModeLeaderboardStateData::Reload};
const StartupHook kReloadMetagame{StartupHook::Reset, &MetagameLeaderboardStateData::Reload};

// A board that is kept in the preferences, under a key that begins with the team's id.
class StoredBoard {
public:
    std::shared_ptr<TeamLeaderboardData> Get(const std::string& key)
    {
        // The key holds the team's id, so a change of team misses the cache and reads that team's
        // board.
        if (key != m_key) {
            // Without a stored text this parses "null", which reads as a null board.
            m_board = ReadJson<std::shared_ptr<TeamLeaderboardData>>(Json::Parse(Preferences::GetText(key, "null")),
                                                                     Dialect::Plain);
            // Set even when the board is null, so that a missing board is not looked up on every
            // call.
            m_key = key;
        }
        return m_board;
    }

    void Set(const std::string& key, std::shared_ptr<TeamLeaderboardData> board)
    {
        // Must come before the move below, which leaves `board` null.
        Preferences::SetText(key, WriteJson(board, Dialect::Plain).ToText());
        m_key = key;
        m_board = std::move(board);
    }

private:
    std::string m_key;
    std::shared_ptr<TeamLeaderboardData> m_board;
};

template<class Document>
StoredBoard s_lastViewed;

std::vector<TeamLeaderboardEntry> SortedByRank(const std::shared_ptr<TeamLeaderboardData>& board)
{
    if (!board)
        return {};
    // A copy, so the board itself keeps its order.
    std::vector<TeamLeaderboardEntry> teams = board->Leaderboard;
    SortBy(teams, &TeamLeaderboardEntry::rank);
    return teams;
}

} // namespace

template<class Document>
void LeaderboardStateData<Document>::Reload()
{
    Instance = nullptr;
    Enabled = true;
    // Drops only the cache; the preferences still have the board, and the next LastViewed reads it
    // again.
    s_lastViewed<Document> = {};
}

template<class Document>
std::shared_ptr<TeamLeaderboardData> LeaderboardStateData<Document>::LastViewed()
{
    // Team "t1" gets "t1_LastViewedWeeklyLeaderboard" for the weekly board.
    return s_lastViewed<Document>.Get(QSDK::Plugin::GetTeamId() + Document::kLastViewedKey);
}

template<class Document>
void LeaderboardStateData<Document>::SetLastViewed(std::shared_ptr<TeamLeaderboardData> board)
{
    s_lastViewed<Document>.Set(QSDK::Plugin::GetTeamId() + Document::kLastViewedKey, std::move(board));
}

template<class Document>
const TeamLeaderboardData* LeaderboardStateData<Document>::CurrentBoard()
{
    // The pointer belongs to Instance, so it must not be kept past a Reload or a newly fetched
    // board.
    return Instance && Enabled ? Instance->Current.get() : nullptr;
}

template<class Document>
const TeamLeaderboardEntry* LeaderboardStateData<Document>::MyTeam()
{
    const TeamLeaderboardData* board = CurrentBoard();
    return board && board->MyTeam ? &*board->MyTeam : nullptr;
}

template<class Document>
int LeagueLeaderboardStateData<Document>::GetCurrentLeagueIndex()
{
    // The class name is needed because the base depends on a template parameter, and a bare MyTeam
    // would not be found there.
    const TeamLeaderboardEntry* mine = LeagueLeaderboardStateData::MyTeam();
    return mine ? static_cast<int>(mine->division) : 0;
}

template<class Document>
int LeagueLeaderboardStateData<Document>::GetLeagueCount()
{
    const TeamLeaderboardData* board = LeagueLeaderboardStateData::CurrentBoard();
    // Divisions count from 0, so a max_division of 9 means 10 leagues.
    return board && board->Tuning ? static_cast<int>(board->Tuning->max_division + 1) : 0;
}

template<class Document>
const std::string& LeagueLeaderboardStateData<Document>::GetLeagueClientAssetId(const TournamentTuningData& tuning)
{
    return GetLeagueClientAssetIdForLeagueIndex(tuning, GetCurrentLeagueIndex());
}

template<class Document>
const std::string&
LeagueLeaderboardStateData<Document>::GetLeagueClientAssetIdForLeagueIndex(const TournamentTuningData& tuning,
                                                                           int index)
{
    // The result of a week may tell of a league that an update has dropped since.
    const auto highest = static_cast<int>(tuning.TournamentsByLeague.size()) - 1;
    // With 10 leagues in the tuning, an index of 12 becomes 9. Only the upper end is limited.
    return At(tuning.TournamentsByLeague, std::min(index, highest)).clientId;
}

template<class Document>
const std::string& LeagueLeaderboardStateData<Document>::GetLeagueKeyByIndex(const TournamentTuningData& tuning)
{
    return At(tuning.TournamentsByLeague, GetCurrentLeagueIndex()).Key;
}

template<class Document>
std::string LeagueLeaderboardStateData<Document>::GetRewardForRank(const TournamentTuningData& tuning, int64_t rank)
{
    constexpr int kAnyRank = -1;
    // The first entry that fits wins, so the order of PlaceRewards matters. With worst ranks of 1,
    // 3 and -1, rank 2 gets the second reward and rank 8 the last.
    for (const auto& [worstRank, reward] : tuning.Tournaments.At(GetLeagueKeyByIndex(tuning)).PlaceRewards)
        if (worstRank == kAnyRank || rank <= worstRank)
            return reward;
    return {};
}

// The template bodies are in this file, so each board type has to be instantiated here for other
// files to link. The metagame board has no leagues and needs only the first template.
template struct LeaderboardStateData<TeamLeaderboardStateData>;
template struct LeaderboardStateData<GameModeLeaderboardStateData>;
template struct LeaderboardStateData<MetagameLeaderboardStateData>;
template struct LeagueLeaderboardStateData<TeamLeaderboardStateData>;
template struct LeagueLeaderboardStateData<GameModeLeaderboardStateData>;

int MetagameLeaderboardStateData::GetCurrentLeagueRank()
{
    const TeamLeaderboardEntry* mine = MyTeam();
    return mine ? static_cast<int>(mine->rank) : 0;
}

int MetagameLeaderboardStateData::GetLastViewedLeagueRank()
{
    // Without the team on the current board, the rank on the last viewed one is not told either.
    if (!IsCurrentLeagueIndexAvailable())
        return 0;
    const auto board = LastViewed();
    return board && board->MyTeam ? static_cast<int>(board->MyTeam->rank) : 0;
}

void MetagameLeaderboardStateData::UpdateSortedTeams()
{
    if (!Instance)
        return;
    // Both lists are copies, so they go stale until this runs again after a change of either
    // board.
    Instance->m_currentSortedTeams = SortedByRank(Instance->Current);
    Instance->m_lastViewedSortedTeams = SortedByRank(LastViewed());
}

} // namespace GameServer
