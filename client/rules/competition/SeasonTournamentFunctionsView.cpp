#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/competition/SeasonTournamentFunctions.h"
#include "client/rules/competition/TeamInfoFunctions.h"
#include "client/rules/core/GameStateApi.h"
#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/state/MatchmakeResultData.h"
#include "client/rules/core/util/Debug.h"

namespace GameServer {

using Registry::season_tournament_core;
using Registry::season_tournament_manager;
using SeasonTournament = SeasonTournamentFunctions::SeasonTournament;
using FinalizationResult = SeasonTournament::FinalizationResult;

BOOST_DESCRIBE_STRUCT(FinalizationResult, (),
                      (tournamentId, tournamentTuningKey, tournamentStart, tournamentEnd, finalRank, leagueChange,
                       eventKey, eventDifficulty))

namespace {

double UnixSecondsOrNow(DateTime now)
{
    return (now == DateTime() ? ServerTime::UtcNow() : now).UnixSeconds();
}

// The kit scores the player's own matches the same way.
double GetPointsForResult(MatchResult result, int scoreDiff, int /*division*/)
{
    constexpr int kPointsForWin = 1000;
    return scoreDiff + (result == MatchResult::Win ? kPointsForWin : 0);
}

} // namespace

std::optional<FinalizationResult> FinalizationResult::FromJSONNode(const JSONNode& node)
{
    Util::Debug::Assert(static_cast<bool>(node), "rewards_node is null");
    const std::vector<std::string> keys = node.GetKeys();
    if (keys.empty())
        return std::nullopt;
    for (const std::string& key : keys)
        if (!static_cast<const RecordType&>(TypeOf<FinalizationResult>()).FindField(key))
            Util::Debug::Log("FinalizationResult: Unknown element '" + key + "' in QSDK Result Data");
    return ParamExtensions::Convert<FinalizationResult>(node);
}

SeasonTournament::SeasonTournament(std::shared_ptr<const TuningData> tuning, std::shared_ptr<TeamsByLeaderboard> teams)
    : m_tuning(std::move(tuning))
    , m_teams(std::move(teams))
{}

std::string SeasonTournament::GetActiveTournament() const
{
    return season_tournament_core.Call("get_active_tournament_id").GetString();
}

std::vector<std::string> SeasonTournament::GetCurrentTournamentIds() const
{
    return season_tournament_manager.Call("get_current_tournament_ids").GetTexts();
}

std::optional<SeasonTournamentEntry> SeasonTournament::GetTournamentEntry(std::string_view tournamentId) const
{
    const Answer entry = season_tournament_core.Call("get_tournament_data", tournamentId, false);
    return entry.GetJSONNode().IsObject() ? ParamExtensions::As<SeasonTournamentEntry>(entry) : std::nullopt;
}

std::string SeasonTournament::GetTournamentTuningId(std::string_view id) const
{
    return season_tournament_core.Call("get_tournament_tuning_id", id).GetString();
}

int SeasonTournament::GetMaxGames(std::string_view tournamentId) const
{
    return season_tournament_core.Call("get_max_games", tournamentId).GetInt();
}

std::shared_ptr<const SeasonTournament::Schedule> SeasonTournament::GetTournament(std::string_view tuningKey) const
{
    const JSONNode answer = season_tournament_manager.Call("get_tournament_schedule", tuningKey).GetJSONNode();
    *m_tournamentSchedule = ParamExtensions::Convert(answer, *m_tournamentSchedule);
    return m_tournamentSchedule;
}

std::string SeasonTournament::GetRewardForRank(std::string_view tournamentKey, int rank) const
{
    return season_tournament_manager.Call("get_reward_for_rank", tournamentKey, rank).GetString();
}

DateTime SeasonTournament::GetStartTime(std::string_view tournamentId) const
{
    return season_tournament_core.Call("get_start_time", tournamentId).GetDate();
}

DateTime SeasonTournament::GetEndTime(std::string_view tournamentId) const
{
    return season_tournament_core.Call("get_end_time", tournamentId).GetDate();
}

TimeSpan SeasonTournament::GetTimeRemaining(std::string_view tournamentId, DateTime now) const
{
    const Answer seconds = season_tournament_core.Call("get_time_remaining", UnixSecondsOrNow(now), tournamentId);
    return TimeSpan::FromSeconds(static_cast<double>(seconds.GetLong()));
}

bool SeasonTournament::IsActive(std::string_view tournamentId, DateTime now) const
{
    return season_tournament_manager.Call("is_tournament_active", tournamentId, UnixSecondsOrNow(now)).GetBool();
}

bool SeasonTournament::IsComplete(std::string_view tournamentId, DateTime now) const
{
    return season_tournament_manager.Call("is_complete", UnixSecondsOrNow(now), tournamentId).GetBool();
}

double SeasonTournament::GetFinalizationBufferTime() const
{
    return season_tournament_manager.Call("get_finalization_buffer_time").GetDouble();
}

bool SeasonTournament::HasCompletedTournaments() const
{
    return season_tournament_manager.Call("has_completed_tournaments", ServerTime::UtcNow().UnixSeconds()).GetBool();
}

std::string SeasonTournament::GetLastViewedTournamentId() const
{
    return season_tournament_core.Call("get_last_viewed_tournament_id").GetString();
}

DateTime SeasonTournament::GetLastViewedTournamentTime() const
{
    return season_tournament_core.Call("get_last_viewed_tournament_time").GetDate();
}

double SeasonTournament::GetLastViewedLeaderboardPoints() const
{
    return season_tournament_core.Call("get_last_viewed_tournament_points").GetDouble();
}

MatchRecord SeasonTournament::GetLastViewedLeaderboardRecord() const
{
    const Answer answer = season_tournament_core.Call("get_last_viewed_tournament_record");
    return ParamExtensions::As<MatchRecord>(answer).value_or(MatchRecord());
}

int SeasonTournament::GetLeagueIndex() const
{
    return season_tournament_manager.Call("get_league_index").GetInt();
}

int SeasonTournament::GetLeagueCount() const
{
    return season_tournament_manager.Call("get_league_count").GetInt();
}

std::string SeasonTournament::GetLeagueClientAssetId(int leagueIndex) const
{
    return season_tournament_manager.Call("get_league_client_asset_id", leagueIndex).GetString();
}

std::string SeasonTournament::GetLeagueKeyByIndex(int leagueIndex) const
{
    return season_tournament_manager.Call("get_league_key_by_index", leagueIndex).GetString();
}

std::pair<int, int> SeasonTournament::GetLeagueChangeThreshold(std::string_view tuningKey) const
{
    const Answer ranks = season_tournament_manager.Call("get_league_change_threshold", tuningKey);
    return ParamExtensions::Convert<std::pair<int, int>>(ranks.GetJSONNode());
}

SeasonTournament::LeagueChange SeasonTournament::ComputeLeagueChange(std::string_view tuningId, int rank) const
{
    const auto [promote, demote] = GetLeagueChangeThreshold(tuningId);
    const int current = GetLeagueIndex();
    const int count = GetLeagueCount();
    const int top = count == 0 ? 1 : count - 1;

    int next = current;
    if (rank <= promote)
        next = std::min(current + 1, top);
    else if (rank > demote)
        next = std::max(0, current - 1);
    return {.change = next - current, .newLeagueIndex = next};
}

std::string SeasonTournament::GetLeaderboardInfoKey(std::string_view tournamentId) const
{
    return tournamentId.empty() ? GetActiveTournament() : std::string(tournamentId);
}

bool SeasonTournament::HasLeaderboardTeamInfo(std::string_view tournamentId) const
{
    const std::string id = GetLeaderboardInfoKey(tournamentId);
    return !id.empty() && m_teams->Contains(id);
}

void SeasonTournament::SetLeaderboardTeamInfoList(const MatchmakeResultData& teamInfo,
                                                  std::string_view tournamentId) const
{
    m_teams->Set(GetLeaderboardInfoKey(tournamentId), teamInfo.Matches);
}

std::optional<std::vector<SeasonTournament::Team>>
SeasonTournament::GetLeaderboardTeamInfo(std::string_view tournamentId) const
{
    const std::vector<Team>* teams = m_teams->Find(GetLeaderboardInfoKey(tournamentId));
    return teams ? std::optional(*teams) : std::nullopt;
}

SeasonTournament::Team SeasonTournament::GetLeaderboardTeamInfoEntry(int teamInfoIndex,
                                                                     std::string_view tournamentId) const
{
    const std::vector<Team>* teams = m_teams->Find(GetLeaderboardInfoKey(tournamentId));
    if (!teams || teamInfoIndex < 0 || teamInfoIndex >= std::ssize(*teams))
        return nullptr;
    const Team& team = (*teams)[teamInfoIndex];
    return team && !team->id.empty() ? TeamInfoFunctions::GetTeamData(team->id) : nullptr;
}

std::shared_ptr<SimUtil::SimState>
SeasonTournament::ComputeTournamentStandings(DateTime time, std::string_view tournamentId, bool addUserScore) const
{
    const std::string id = GetLeaderboardInfoKey(tournamentId);
    const std::optional<SeasonTournamentEntry> entry = GetTournamentEntry(id);
    if (!entry)
        return nullptr;

    const auto state = SeasonTournamentSim::UpdateTournamentLeaderboard(
        GameStateApi(nullptr, nullptr, m_tuning), *m_tuning->seasontournaments, *entry, id,
        GetPointsForMatchResultFunction(id), (time - entry->StartTime).TotalSeconds(), addUserScore);
    for (const auto& row : state->sortedTable)
        if (const Team team = GetLeaderboardTeamInfoEntry(row->teamInfoIndex, id))
            row->teamInfoKey = team->id;
    return state;
}

SeasonTournament::PointsForMatchResultFunctionDelegate
SeasonTournament::GetPointsForMatchResultFunction(std::string_view tournamentId) const
{
    const std::optional<SeasonTournamentEntry> entry = GetTournamentEntry(tournamentId);
    if (!entry)
        throw LookupError("The season has no tournament '" + std::string(tournamentId) + "'.");
    if (entry->scoringMode == SeasonTournamentEntry::ScoringMode::MatchRecord)
        return GetPointsForResult;
    return [match = MatchFunctions(m_tuning)](MatchResult result, int /*scoreDiff*/, int division) -> double {
        return result == MatchResult::Win ? match.GetCoinsWinAmount(division) : 0;
    };
}

} // namespace GameServer
