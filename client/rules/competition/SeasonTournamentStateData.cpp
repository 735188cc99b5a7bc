/*
 * Answers questions about the timing of the stored tournaments. Start, end and remaining time go
 * through FindEntry, which resolves the active tournament, and completion is derived from the
 * remaining time. IsActive does its own lookup.
 */
#include "client/rules/competition/SeasonTournamentStateData.h"

#include "client/rules/core/ServerTime.h"

namespace GameServer {

// Takes the id literally, so an empty one does not lead to the active tournament. The start
// belongs to the round and the end does not.
bool SeasonTournamentSubStateData::IsActive(std::string_view tournamentId, DateTime now) const
{
    const SeasonTournamentEntry* entry = tournaments.Find(tournamentId);
    return entry && entry->StartTime <= now && now < entry->EndTime;
}

DateTime SeasonTournamentSubStateData::GetStartTime(std::string_view tournamentId) const
{
    const SeasonTournamentEntry* entry = FindEntry(tournamentId);
    return entry ? entry->StartTime : DateTime::Min();
}

DateTime SeasonTournamentSubStateData::GetEndTime(std::string_view tournamentId) const
{
    const SeasonTournamentEntry* entry = FindEntry(tournamentId);
    return entry ? entry->EndTime : DateTime::Min();
}

TimeSpan SeasonTournamentSubStateData::GetTimeRemaining(std::string_view tournamentId, DateTime now) const
{
    const SeasonTournamentEntry* entry = FindEntry(tournamentId);
    if (!entry)
        return TimeSpan::FromTicks(-1);
    return entry->EndTime - (now == DateTime() ? ServerTime::UtcNow() : now);
}

// True from the very tick of the end, where IsActive turns false. A round that has not started is
// neither active nor complete.
bool SeasonTournamentSubStateData::IsComplete(std::string_view tournamentId, DateTime now) const
{
    return GetTimeRemaining(tournamentId, now) <= TimeSpan();
}

bool SeasonTournamentSubStateData::HasCompletedTournaments() const
{
    return std::ranges::any_of(tournaments.Keys(), [&](const std::string& id) { return IsComplete(id, {}); });
}

// The result points into the dictionary, so do not keep it across changes there.
const SeasonTournamentEntry* SeasonTournamentSubStateData::FindEntry(std::string_view tournamentId) const
{
    return tournaments.Find(tournamentId.empty() ? ActiveTournamentId : tournamentId);
}

} // namespace GameServer

template const engine::Type& engine::TypeOf<GameServer::SeasonTournamentStateData>();
