#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/SeasonTournamentFunctions.h"
#include "client/rules/core/commands/BaseCommand.h"

namespace QSDK {
class Param;
}

namespace GameServer::CommandApi::SeasonTournament {

struct CreateSeasonTournament : BaseCommand {
    using Result = SeasonTournamentFunctions::CreatedSeason;

    std::string difficultyKey;
    std::string tournamentTuningKey;

    std::optional<Result> Execute() const;
};

// Simulates each round that is due to its end, and tells the kit where the player finished.
struct FinalizeLeaderboards : LiveCommand {
    using FinalizationResult = SeasonTournamentFunctions::SeasonTournament::FinalizationResult;
    // By the id of the leaderboard.
    using Standings = vtDictionary<std::string, std::shared_ptr<SimUtil::SimState>>;

    // What is sent for one round.
    struct Result {
        std::string tournamentId;
        int finalRank = 0;
    };

    std::vector<FinalizationResult> Execute(GameStateData*, const CommandContext&) const;

    // Gives each result the standings of its own leaderboard, and passes over those that say nothing.
    static std::vector<FinalizationResult> ReadResults(const QSDK::Param& answer, const Standings&);
};

struct UpdateLeaderboardLastViewed : BaseCommand {
    void Execute() const;
};

} // namespace GameServer::CommandApi::SeasonTournament
