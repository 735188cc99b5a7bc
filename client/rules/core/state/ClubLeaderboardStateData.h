/*
 * Remembers when the leaderboard was last viewed and which league went with it, as two plain
 * fields.
 */
#pragma once

#include "client/Prelude.h"
#include "engine/base/DateTime.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct ClubLeaderboardStateData {
    DateTime LastViewedTime;
    int64_t LastViewedLeague = 0;
};
BOOST_DESCRIBE_STRUCT(ClubLeaderboardStateData, (), (LastViewedTime, LastViewedLeague))

} // namespace GameServer
