#include "client/rules/competition/SeasonLeaderboardFunctions.h"

#include "client/rules/competition/TeamInfoFunctions.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/core/state/MatchmakeResultData.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/base/Rounding.h"

namespace GameServer {

using SeasonLeaderboard = SeasonLeaderboardFunctions::SeasonLeaderboard;
using SeasonLeaderboardData = SeasonLeaderboardFunctions::SeasonLeaderboardData;
using SeasonLeaderboardEntry = SeasonLeaderboardFunctions::SeasonLeaderboardEntry;

namespace {

ClubMetaData ClubOf(std::string_view teamId)
{
    const TeamInfoFunctions::Team team = teamId.empty() ? nullptr : TeamInfoFunctions::GetTeamData(teamId);
    if (!team || !team->playerInfo)
        return {};
    return {team->playerInfo->ClanId, team->playerInfo->ClanName, team->playerInfo->ClanEmblem};
}

SeasonLeaderboardEntry EntryOf(const SimUtil::SimState::Entry& row, int rank)
{
    const TeamMetaData team{.Name = row.team.name,
                            .ProfilePicture = row.team.profilePicture,
                            .ProfilePortrait = row.team.profilePortrait,
                            .HasSeasonPass = row.team.hasSeasonPass,
                            .club_metadata = ClubOf(row.teamInfoKey)};
    return {.entryData = {.user_id = row.teamInfoKey,
                          .rank = rank,
                          .score = RoundTowardZero<int64_t>(row.points),
                          .team_metadata = team},
            .teamInfoIndex = row.teamInfoIndex,
            .record = row.record};
}

} // namespace

std::shared_ptr<ClubStateData> SeasonLeaderboardEntry::ClanData() const
{
    const std::optional<TeamMetaData>& team = entryData.team_metadata;
    return team ? ClubStateData::CreateDummyIncompleteClubStateData(team->club_metadata) : nullptr;
}

std::string SeasonLeaderboardEntry::ToString() const
{
    return Format("[{0}]{1}", entryData.rank, entryData.team_metadata.value_or(TeamMetaData()).Name);
}

const SeasonLeaderboardEntry& SeasonLeaderboardData::GetUserLeaderboardEntry() const
{
    return At(entries, userIndex);
}

SeasonLeaderboard::SeasonLeaderboard(std::shared_ptr<const TuningData> tuning,
                                     SeasonTournamentFunctions::SeasonTournament tournamentFunctions)
    : m_tuning(std::move(tuning))
    , m_tournamentFunctions(std::move(tournamentFunctions))
{}

std::optional<SeasonLeaderboardData>
SeasonLeaderboard::GetLeaderboard(std::string_view tournamentId, DateTime time, double userScore,
                                  const std::optional<MatchRecord>& userRecord) const
{
    const bool usesStoredScore = userScore == kStoredScore && !userRecord;
    const auto state = m_tournamentFunctions.ComputeTournamentStandings(time, tournamentId, usesStoredScore);
    if (!state)
        return std::nullopt;
    if (!usesStoredScore) {
        state->userEntry->points = userScore;
        state->userEntry->record = userRecord.value_or(MatchRecord());
        state->UpdateSortedTable(true);
    }
    return CreateLeaderboard(*state);
}

std::optional<SeasonLeaderboardData> SeasonLeaderboard::GetLeaderboardNearUser(std::string_view leaderboardId,
                                                                               DateTime time, int numEntries) const
{
    std::optional<SeasonLeaderboardData> board = GetLeaderboard(leaderboardId, time);
    if (board)
        ModifyLeaderboardNearUser(*board, numEntries, 0, 0);
    return board;
}

SeasonLeaderboardData SeasonLeaderboard::CreateLeaderboard(const SimUtil::SimState& tournamentState) const
{
    SeasonLeaderboardData board{.id = tournamentState.leaderboardId};
    const std::string key = m_tournamentFunctions.GetTournamentTuningId(m_tournamentFunctions.GetActiveTournament());
    if (!key.empty())
        std::tie(board.promotion, board.demotion) = m_tournamentFunctions.GetLeagueChangeThreshold(key);

    for (const auto& row : tournamentState.sortedTable) {
        const int rank = ++board.actualSize;
        board.entries.push_back(EntryOf(*row, rank));
        if (row == tournamentState.userEntry) {
            board.userIndex = rank - 1;
            board.userRank = rank;
        }
    }
    return board;
}

SeasonLeaderboardData SeasonLeaderboard::CreateLeaderboard(std::string_view leaderboardId,
                                                           const TeamLeaderboardData& teamLeaderboard)
{
    SeasonLeaderboardData board{.userIndex = -1,
                                .userRank = -1,
                                .promotion = static_cast<int>(teamLeaderboard.BucketPromote),
                                .demotion = static_cast<int>(teamLeaderboard.BucketDemote),
                                .id = std::string(leaderboardId)};
    for (const TeamLeaderboardEntry& entry : teamLeaderboard.Leaderboard)
        board.entries.push_back({.entryData = entry, .teamInfoIndex = board.actualSize++});
    if (teamLeaderboard.MyTeam) {
        board.userRank = static_cast<int>(teamLeaderboard.MyTeam->rank);
        board.userIndex = board.userRank - 1;
    }
    return board;
}

SeasonLeaderboardData& SeasonLeaderboard::ModifyLeaderboardNearUser(SeasonLeaderboardData& board, int numEntries,
                                                                    int padBelow, int padAbove)
{
    const int count = numEntries + padBelow + padAbove;
    const int centredTop = board.userIndex - numEntries / 2 - padAbove;
    const int lowestTop = static_cast<int>(board.entries.size()) - count;
    return ModifyLeaderboardWithRanks(board, std::max(0, std::min(centredTop, lowestTop)), count, false);
}

SeasonLeaderboardData& SeasonLeaderboard::ModifyLeaderboardWithRanks(SeasonLeaderboardData& board, int topRank,
                                                                     int count, bool appendUser)
{
    const SeasonLeaderboardEntry& user = board.GetUserLeaderboardEntry();
    std::vector<SeasonLeaderboardEntry> window;
    for (int place = 0; place < count; ++place)
        window.push_back(At(board.entries, topRank + place));

    if (const int place = board.userIndex - topRank; place >= 0 && place < count) {
        board.userIndex = place;
    } else if (appendUser) {
        board.userIndex = static_cast<int>(window.size());
        window.push_back(user);
    }
    board.entries = std::move(window);
    return board;
}

SeasonLeaderboardData SeasonLeaderboard::CreateDisplayLeaderboard(SeasonLeaderboardData& last,
                                                                  SeasonLeaderboardData& current, int lbSize)
{
    ModifyLeaderboardNearUser(last, lbSize, 0, 0);
    ModifyLeaderboardNearUser(current, lbSize, 0, 0);
    const int64_t firstRank = First(current.entries).entryData.rank;
    int slot = 0;
    while (slot < lbSize - 1 && current.entries[slot].entryData.rank < last.userRank)
        ++slot;

    std::vector<SeasonLeaderboardEntry> rows = current.entries;
    RemoveAt(rows, current.userIndex);
    InsertAt(rows, slot, last.GetUserLeaderboardEntry());
    for (int place = 0; place < lbSize; ++place)
        if (place != slot)
            rows[place].entryData.rank = firstRank + place;
    return {.actualSize = last.actualSize,
            .entries = std::move(rows),
            .userIndex = slot,
            .userRank = last.userRank,
            .id = last.id};
}

bool SeasonLeaderboard::ShouldAlwaysShowAtRank(int userRank) const
{
    return userRank <= m_tuning->seasontournaments->AlwaysShowLeaderboard;
}

} // namespace GameServer
