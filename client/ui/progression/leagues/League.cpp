#include "client/ui/progression/leagues/League.h"

#include "client/rules/core/ServerTime.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/rules/core/tuning/GameModeTournamentTuningData.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"

using namespace GameServer;

namespace {

League::Board IfPlayed(const League::Board& board)
{
    return board && board->MyTeam ? board : nullptr;
}

template<class State, auto GetTuning>
constexpr League LeagueOf()
{
    return {
        .IsEnabled = [] { return State::Enabled; },
        .Current = [] { return State::IsCurrentLeagueIndexAvailable() ? State::Instance->Current : nullptr; },
        .Prev = [] { return State::Instance && State::Enabled ? IfPlayed(State::Instance->Prev) : nullptr; },
        .LastViewed = [] { return IfPlayed(State::LastViewed()); },
        .SetLastViewed = &State::SetLastViewed,
        .Count = &State::GetLeagueCount,
        .Visual = [](int64_t index) -> const LeagueVisualTuning::Data& {
            const TournamentTuningData& tuning = std::invoke(GetTuning, *gamestate());
            return Tuning::leagueVisual()->GetData(
                State::GetLeagueClientAssetIdForLeagueIndex(tuning, static_cast<int>(index)));
        },
    };
}

} // namespace

const League League::Weekly = LeagueOf<TeamLeaderboardStateData, &GameServerManager::GameStateApi::TournamentTuning>();
const League League::GameMode =
    LeagueOf<GameModeLeaderboardStateData, &GameServerManager::GameStateApi::GameModeTournamentTuning>();

TimeSpan League::TimeLeft(const TeamLeaderboardData& board)
{
    return TimeSpan::FromSeconds(static_cast<double>(board.EndTime - ServerTime::ServerEpochWithoutOffset()));
}

LeagueZones LeagueZones::Of(const TeamLeaderboardData& board, int leagueCount)
{
    const int64_t league = board.MyTeam.value().division;
    const int64_t teams = std::ssize(board.Leaderboard);
    return {.hasPromotion = league < leagueCount - 1 && board.BucketPromote > 0 && board.BucketPromote <= teams,
            .hasDemotion = league > 0 && board.BucketDemote >= 0 && board.BucketDemote < teams};
}

LeagueStandings LeagueStandings::Of(const TeamLeaderboardData& board, int leagueCount, std::string_view teamId)
{
    LeagueStandings standings{.sortedTeams = board.Leaderboard};
    auto& [teams, own, rows] = standings;
    std::ranges::stable_sort(teams, {}, &TeamLeaderboardEntry::rank);
    if (const auto found = std::ranges::find(teams, teamId, &TeamLeaderboardEntry::user_id); found != teams.end())
        own = static_cast<int>(found - teams.begin());

    const LeagueZones zones = LeagueZones::Of(board, leagueCount);
    rows.entries = static_cast<int>(teams.size());
    if (zones.hasPromotion)
        rows.promotionRow = static_cast<int>(board.BucketPromote);
    // A team that goes up does not also go down.
    if (zones.hasDemotion)
        rows.demotionRow =
            std::max(static_cast<int>(board.BucketDemote), rows.promotionRow.value_or(0)) + zones.hasPromotion;
    return standings;
}
