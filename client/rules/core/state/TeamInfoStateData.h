#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct MatchmakeTeamData;

struct TeamInfoStateData {
    // By team id. Not stored.
    vtDictionary<std::string, std::shared_ptr<MatchmakeTeamData>> LeaderboardTeamInfo;
};
BOOST_DESCRIBE_STRUCT(TeamInfoStateData, (), ())

} // namespace GameServer
