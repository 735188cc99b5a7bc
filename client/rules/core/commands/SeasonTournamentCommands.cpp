/*
 * Creates season tournaments and closes their rounds. To finalize, the client simulates the
 * standings of each due round, sends the player's rank in each to the kit script, and then joins
 * the script's results with those standings by leaderboard id. The standings must therefore be
 * kept until the answer has been read.
 */
#include "client/rules/core/commands/SeasonTournamentCommands.h"

#include "client/rules/core/OpsTuningType.h"
#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi::SeasonTournament {

namespace {

using FinalizationResult = FinalizeLeaderboards::FinalizationResult;

FinalizeLeaderboards::Standings SimulateDueRounds(const SeasonTournamentFunctions& tournament, DateTime now)
{
    const auto season = tournament.Season();
    const auto rounds = tournament.GetRounds();
    FinalizeLeaderboards::Standings standings;
    for (int round = 0; round < std::ssize(rounds); ++round) {
        if (!tournament.ShouldFinalizeRound(now, round))
            continue;
        const std::string& id = rounds[round].leaderboardKey;
        const std::optional<SeasonTournamentEntry> entry = season.GetTournamentEntry(id);
        // One missing entry stops the command before the script is called, so no rank is sent for
        // the other rounds either.
        if (!entry)
            throw LookupError("The season has no tournament '" + id + "'.");
        standings.Add(id, season.ComputeTournamentStandings(entry->EndTime, id, true));
    }
    return standings;
}

} // namespace

// New members must be listed here too, or code that walks the description will miss them.
BOOST_DESCRIBE_STRUCT(FinalizeLeaderboards::Result, (), (tournamentId, finalRank))

DEFINE_COMMAND(CreateSeasonTournament, "Command_CreateSeasonTournament", tournamentTuningKey, difficultyKey);

REGISTER_COMMAND(UpdateLeaderboardLastViewed);
// The type is sent as its number, so renumbering the enum would change what the script gets.
DEFINE_EXECUTE(UpdateLeaderboardLastViewed, "Command_UpdateLeaderboardLastViewed",
               static_cast<int>(OpsTuningType::SeasonTournament));

REGISTER_COMMAND(FinalizeLeaderboards);

std::vector<FinalizationResult> FinalizeLeaderboards::Execute(GameStateData*, const CommandContext& context) const
{
    const Standings standings =
        SimulateDueRounds(SeasonTournamentFunctions::Create(nullptr, context.tuning), commandTime);
    std::vector<Result> ranks;
    for (const auto& [id, table] : standings)
        ranks.push_back({id, table->GetRank(table->userEntry)});
    // With no round due, the script still runs, with an empty list.
    return ReadResults(CallScript("Command_FinalizeLeaderboards", WriteJson(ranks, Dialect::Plain).ToText()),
                       standings);
}

std::vector<FinalizationResult> FinalizeLeaderboards::ReadResults(const Param& answer, const Standings& standings)
{
    const JSONNode list = answer.GetJSONNode()["finalizationResults"];
    if (!list.IsArray())
        return {};

    std::vector<FinalizationResult> results;
    for (int64_t index = 0; index < list.GetChildCount(); ++index) {
        if (std::optional<FinalizationResult> result = FinalizationResult::FromJSONNode(list[index])) {
            // A result for a leaderboard that was not simulated keeps its place, with null
            // standings.
            result->finalLeaderboard = standings.ValueOr(result->tournamentId, nullptr);
            results.push_back(std::move(*result));
        }
    }
    return results;
}

} // namespace GameServer::CommandApi::SeasonTournament
