/*
 * Turns what happens in events and tournaments into analytics records. The methods build an Entry,
 * name the step and add its parameters; plain facts then leave through Record, spending through
 * RecordCost, and rewards through RecordEarnings or RecordGrant. The steps of an elimination
 * tournament share one helper and differ only in name and extra parameters. Starting a tournament
 * also sends a first progression, and finalizing a season leaderboard goes on to report its
 * rewards.
 */
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/SeasonTournamentCommands.h"
#include "client/services/analytics/Reports.h"

using namespace GameServer;
using namespace Reports;

using CommandApi::SeasonTournament::CreateSeasonTournament;
using FinalizationResult = CommandApi::SeasonTournament::FinalizeLeaderboards::FinalizationResult;

namespace {

// The id and the difficulty go in first, and a key that is there already keeps its value, so the
// extra parameters can add to these two but not replace them.
Entry Elimination(Text step, Text tournamentId, Text difficulty, const Parameters& more = {})
{
    return Entry("eliminationTournament", step, {{"id", tournamentId}, {"selectedDifficulty", difficulty}})
        .AddParameters(more);
}

} // namespace

void Analytics::premiumPurchaseGameModeTicket(Text tuningKey, const Currency& cost)
{
    RecordCost({"gameMode", "purchaseTicket", {{"id", tuningKey}}}, cost);
}

void Analytics::ClaimEventRewardPopup(Text gameMode, Text eventId, const Rewards& rewards)
{
    // A claim that lacks its mode, its event or its rewards leaves no record.
    if (!gameMode.empty() && !eventId.empty() && rewards)
        RecordGrant({"ClaimEventRewardPopup", eventId, {{"game_mode", gameMode}}}, rewards);
}

void Analytics::pegballRewards(const Rewards& rewards)
{
    RecordEarnings(rewards, "Pegball");
}

void Analytics::enterEliminationTournament(Text tournamentId, Text difficulty, const Currency& cost)
{
    RecordCost(Elimination("enter", tournamentId, difficulty), cost);
}

void Analytics::startEliminationTournamentMatch(Text tuningKey, Text eventId, Text difficulty, int matchIndex,
                                                int maxProgression)
{
    Elimination("startMatch", eventId, difficulty,
                {{"simpleId", tuningKey}, {"matchIndex", matchIndex}, {"maxProgression", maxProgression}})
        .Record();
}

void Analytics::endEliminationTournamentMatch(Text tournamentId, Text difficulty, int matchIndex, bool isSuccess,
                                              const Rewards& rewards)
{
    // The result goes out as a number, 1 for a win and 0 otherwise. This record is sent before the
    // rewards are looked at, so a match that earned nothing is still reported.
    Elimination("endMatch", tournamentId, difficulty, {{"isVictory", int{isSuccess}}, {"matchIndex", matchIndex}})
        .Record();
    if (rewards)
        RecordEarnings(rewards);
}

void Analytics::forfeitEliminationTournament(Text tournamentId, Text difficulty, int matchIndex)
{
    Elimination("forfeit", tournamentId, difficulty, {{"matchIndex", matchIndex}}).Record();
}

void Analytics::buyBackEliminationTournament(Text tournamentId, Text difficulty, int matchIndex, const Currency& cost)
{
    RecordCost(Elimination("buyBack", tournamentId, difficulty, {{"matchIndex", matchIndex}}), cost);
}

void Analytics::progressBossHunt(Text eventKey, Text damageType, int damageDealt, int bossHealth, int maxBossHealth)
{
    // Damage is progress downwards: 30 dealt to a boss that now has 70 of 100 gives a current
    // value of 70, a maximum of 100 and a change of -30.
    Entry::Progression("EVENT", eventKey, bossHealth, maxBossHealth, -damageDealt)
        .AddParameter("damage_type", damageType)
        .Record();
}

void Analytics::startTournament(Text tournamentId, Text tournamentKey)
{
    Entry::MatchStart("tournament")
        .AddParameters({{"key", tournamentKey}, {"attribution_event", tournamentId}})
        .Record();
    // Gives the score its starting point, 0 with a change of 0, after the match start and before a
    // finished match reports a real one.
    updateTournamentProgression(0, 0);
}

void Analytics::endTournament(Text tournamentId, int rank, Text rewardId, int previousLeague, int newLeague)
{
    Entry::MatchEnd("tournament")
        .AddParameters({{"attribution_event", tournamentId},
                        {"rank", rank},
                        {"rewardId", rewardId},
                        {"previousLeague", previousLeague},
                        {"newLeague", newLeague}})
        .Record();
}

void Analytics::updateTournamentProgression(int current, int delta)
{
    Entry::Progression("coin", "tournament", current, kEndless, delta).Record();
}

void Analytics::weeklytournamentClaimRewards(const Rewards& rewards)
{
    if (rewards)
        RecordEarnings(rewards);
}

template<class Command>
void Analytics::startNewSeasonTournament(Text eventKey, Text difficultyKey, const typename Command::Result& result)
{
    // An error in the lookups ends the report here and does not reach the caller.
    Guard([&] {
        // Both lookups below use this one reading of the clock, so the round and the leaderboard
        // belong to the same moment.
        const DateTime now = ServerTime::UtcNow();
        const SeasonTournamentFunctions season = Gamestate().SeasonTournament();
        Entry record("startNewSeasonTournament", eventKey, {{"id", eventKey}, {"selectedDifficulty", difficultyKey}});
        AddCost(record, result.cost)
            .AddParameter("activeRound", season.GetCurrentQualifyingRoundIndex(now, eventKey, difficultyKey))
            .AddParameter("leaderboardId", season.GetActiveTournamentLeaderboardId(now))
            .Record();
    });
}
// The body of the template is in this file, so other files can link only to the instantiations
// named here. Another command needs a line of its own.
template void Analytics::startNewSeasonTournament(Text, Text, const CreateSeasonTournament::Result&);

template<class Results>
void Analytics::progressSeasonTournament(OpsTuningType, Text, Text leaderboardId,
                                         const typename Results::TournamentData& standing, int maxMatches)
{
    const MatchRecord& games = standing.tournamentRecord;
    // The same standing goes out twice, once under each name. With GamesPlayed() at 3 and
    // maxMatches at 10, both records say 3 of 10 with a change of 1.
    for (const Text name : {"EVENT", "SEASONTOURNAMENT"})
        Entry::Progression(name, leaderboardId, games.GamesPlayed(), maxMatches, 1)
            .AddParameters({{"Wins", games.Wins}, {"ScoreDiff", games.GoalDifferential()}})
            .Record();
}
template void Analytics::progressSeasonTournament(OpsTuningType, Text, Text, const MatchResults::TournamentData&, int);

template<class Command>
void Analytics::finalizeSeasonTournamentLeaderboard(const std::vector<typename Command::FinalizationResult>& results)
{
    // Calling front() on an empty vector is undefined, so this test must stay ahead of it.
    if (results.empty())
        return;
    const FinalizationResult& first = results.front();
    // A leagueChange of 1 gives promoted as 1, while 0 and -1 both give 0.
    Record("finalizeSeasonTournamentLeaderboard", first.eventKey,
           {{"id", first.eventKey},
            {"selectedDifficulty", first.eventDifficulty},
            {"tournamentId", first.tournamentId},
            {"finalRank", first.finalRank},
            {"promoted", int{first.leagueChange > 0}}});
    seasontournamentClaimRewards(first);
}
template void Analytics::finalizeSeasonTournamentLeaderboard(const std::vector<FinalizationResult>&);

// Also the last step of finalizing, where it gets the same result that was just recorded.
template<class Command>
void Analytics::seasontournamentClaimRewards(const typename Command::FinalizationResult& result)
{
    if (result.rewards)
        RecordEarnings(result.rewards, {}, {{"rank", result.finalRank}, {"tournament_id", result.tournamentId}});
}
template void Analytics::seasontournamentClaimRewards(const FinalizationResult&);
