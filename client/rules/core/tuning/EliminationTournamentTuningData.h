/*
 * Holds the tuning of elimination tournaments in nested levels: a tournament has difficulties by
 * string key, and a difficulty has its entry cost, buy-back costs and a list of matches.
 */
#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/CurrencyDict.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct EliminationTournamentTuningData {
    // Carries no number of its own, so a match is known by its place in Matches and the order
    // there must be kept.
    struct TournamentDifficultyMatchData {
        std::string RewardCrate;
    };

    struct TournamentDifficultyData {
        int RequiredTeamLevel = 0;
        std::vector<CurrencyDict> BuyBackCosts;
        CurrencyDict TournamentEntryCost;
        std::vector<TournamentDifficultyMatchData> Matches;
    };

    struct TournamentData {
        std::string VisualKey;
        // The default 0 leaves no loss to spare.
        int LossesAllowed = 0;
        vtDictionary<std::string, TournamentDifficultyData> Difficulties;
    };

    vtDictionary<std::string, TournamentData> Tournaments;
};

BOOST_DESCRIBE_STRUCT(EliminationTournamentTuningData::TournamentDifficultyMatchData, (), (RewardCrate))
BOOST_DESCRIBE_STRUCT(EliminationTournamentTuningData::TournamentDifficultyData, (),
                      (RequiredTeamLevel, BuyBackCosts, TournamentEntryCost, Matches))
BOOST_DESCRIBE_STRUCT(EliminationTournamentTuningData::TournamentData, (), (VisualKey, LossesAllowed, Difficulties))
BOOST_DESCRIBE_STRUCT(EliminationTournamentTuningData, (), (Tournaments))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::EliminationTournamentTuningData>();
