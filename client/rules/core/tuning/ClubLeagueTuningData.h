/*
 * Holds club league tuning: a switch, scores by string key and a list that pairs a league's key
 * with a client id.
 */
#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct ClubLeagueTuningData {
    struct LeagueData {
        std::string Key;
        std::string clientId;
    };

    bool Enabled = false;
    // The scores are 64 bits wide; storing one in an int could cut it.
    vtDictionary<std::string, int64_t> Scoring;
    std::vector<LeagueData> TournamentsByLeague;
};

BOOST_DESCRIBE_STRUCT(ClubLeagueTuningData::LeagueData, (), (Key, clientId))
BOOST_DESCRIBE_STRUCT(ClubLeagueTuningData, (), (Enabled, Scoring, TournamentsByLeague))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::ClubLeagueTuningData>();
