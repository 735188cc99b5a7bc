#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct BatTournament {
    enum class RewardGroup { None, GroupA, GroupB, GroupC };
    BOOST_DESCRIBE_NESTED_ENUM(RewardGroup, None, GroupA, GroupB, GroupC)

    struct BatBonusData {
        int Weight = 0;
        float Bonus = 0;
    };

    struct TournamentData {
        std::string VisualKey;
        // The tiers of each bat, lowest bonus first.
        vtDictionary<std::string, std::vector<BatBonusData>> BatBonusMapping;
    };

    vtDictionary<std::string, TournamentData> Tournaments;
};

BOOST_DESCRIBE_STRUCT(BatTournament::BatBonusData, (), (Weight, Bonus))
BOOST_DESCRIBE_STRUCT(BatTournament::TournamentData, (), (VisualKey, BatBonusMapping))
BOOST_DESCRIBE_STRUCT(BatTournament, (), (Tournaments))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::BatTournament>();
