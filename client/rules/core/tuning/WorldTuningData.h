/*
 * Holds the list of worlds, each with its texts, a trophy count and the names of its bots, and
 * describes both structs for the type tables.
 */
#pragma once

#include "client/Prelude.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct WorldTuningData {
    struct World {
        std::string Id;
        std::string Name;
        std::string Description;
        int MinTrophyCount = 0;
        std::vector<std::string> Bots;
    };

    std::vector<World> Worlds;
};

BOOST_DESCRIBE_STRUCT(WorldTuningData::World, (), (Id, Name, Description, MinTrophyCount, Bots))
BOOST_DESCRIBE_STRUCT(WorldTuningData, (), (Worlds))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::WorldTuningData>();
