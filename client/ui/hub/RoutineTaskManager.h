#pragma once

#include "client/rules/competition/SeasonLeaderboardFunctions.h"
#include "engine/base/Event.h"
#include "engine/core/Routine.h"

// Keeps what depends on the time fresh: the club, the leaderboards and the store's card offers. It also finds the
// results of leagues and seasons that have ended.
namespace RoutineTaskManager {

// At every boot. The work begins when that is complete.
void Init();
void OnBootComplete();
void Reload();

void CheckForWeeklyTournamentResults();
// Waits until a round of the player's season is due, and ends when it has presented the results, after the action.
Routine CheckForSeasonTournamentResults(Callback<> action);
// Presents each donation of cards as it arrives, without end.
Routine CheckClanDonationInbox();

// Fetches the teams that lend the rows of the current season's boards their faces.
void GetTournamentTeams();
void GetTournamentTeams(const GameServer::SeasonTournamentFunctions::SeasonTournament& tournamentFunctions,
                        const std::string& tournamentId,
                        const GameServer::SeasonLeaderboardFunctions::SeasonLeaderboardData& lb);
bool HasPendingTournamentTeamRequest(const std::string& tournamentId);

} // namespace RoutineTaskManager
