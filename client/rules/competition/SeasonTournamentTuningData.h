/*
 * Describes the seasons that tuning offers on top of the general tournament tuning. Each season
 * maps difficulty names to their requirements, costs and list of rounds. The descriptions at the
 * end expose these fields to reflection.
 */
#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/tuning/TournamentTuningData.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct SeasonTournamentTuningData : TournamentTuningData {
    enum class RoundFormat { Qualifier, Season, Final };
    BOOST_DESCRIBE_NESTED_ENUM(RoundFormat, Qualifier, Season, Final)

    struct RoundData {
        std::string TournamentId;
        RoundFormat Format = RoundFormat::Qualifier;
    };

    struct SeasonTournamentDifficulty {
        int RequiredTeamLevel = 0;
        CurrencyDict EntryCost;
        CurrencyDict MatchCost;
        int MatchDivision = 0;
        // Their order matters: the state data refers to rounds by index.
        std::vector<RoundData> Rounds;
    };

    struct SeasonTournament {
        std::string VisualKey;
        vtDictionary<std::string, SeasonTournamentDifficulty> Difficulty;
    };

    vtDictionary<std::string, SeasonTournament> Seasons;
};

// A new field must be added to its list here as well, or reflection does not see it. Naming the
// base in the last one brings in the inherited fields.
BOOST_DESCRIBE_STRUCT(SeasonTournamentTuningData::RoundData, (), (TournamentId, Format))
BOOST_DESCRIBE_STRUCT(SeasonTournamentTuningData::SeasonTournamentDifficulty, (),
                      (RequiredTeamLevel, EntryCost, MatchCost, MatchDivision, Rounds))
BOOST_DESCRIBE_STRUCT(SeasonTournamentTuningData::SeasonTournament, (), (VisualKey, Difficulty))
BOOST_DESCRIBE_STRUCT(SeasonTournamentTuningData, (TournamentTuningData), (Seasons))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::SeasonTournamentTuningData>();
