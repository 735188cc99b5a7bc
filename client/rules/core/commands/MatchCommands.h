#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/MatchStats.h"
#include "client/rules/core/Section.h"
#include "client/rules/core/commands/BaseCommand.h"
#include "client/rules/core/commands/MatchResults.h"
#include "engine/data/Json.h"

namespace GameServer {
struct MatchmakeTeamData;
}

namespace GameServer::CommandApi {

struct StartMatch : BaseCommand {
    struct Result {
        CurrencyDict cost;
        Json matchInput;
    };

    std::string opponentId;
    std::string matchId;
    std::string matchType;
    int divisionIndex = 0;
    // Of the event that the match counts for.
    std::string opKey;
    std::string equippedBat;
    bool skipFees = false;

    std::optional<Result> Execute() const;
};

// From then on the match in progress counts so, even if the player leaves before its end.
struct DecideMatch : BaseCommand {
    MatchStats userMatchStats;
    MatchStats opponentMatchStats;

    // False when it could not be saved.
    bool Execute() const;
};

struct EndMatch : BaseCommand {
    using MatchResults = GameServer::MatchResults;

    MatchStats userMatchStats;
    MatchStats opponentMatchStats;
    int64_t opponentTrophyCount = 0;
    int64_t opponentTrophyWorldProgress = 0;
    // JSON text: what the match counted for the quests.
    std::string postMatchData;

    std::optional<MatchResults> Execute() const;
};

struct CommandAddMatchmakerOpponent : BaseCommand {
    Section<MatchmakeTeamData> matchmakeResult;

    void Execute() const;
};

struct SetHighestUnlockedStadium : PlainCommand<"Command_SetHighestUnlockedStadium"> {};
struct ClaimPostMatchTrophyReward : PlainCommand<"Command_ClaimPostMatchTrophyReward"> {};

} // namespace GameServer::CommandApi
