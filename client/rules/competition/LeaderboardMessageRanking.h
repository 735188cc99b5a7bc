#pragma once

#include "client/Prelude.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

// Where a team stood when its leaderboard closed.
struct LeaderboardMessageRanking {
    int64_t Score = 0;
    int64_t Rank = 0;
    int64_t Division = 0;
    int64_t PromoteRank = 0;
    int64_t DemoteRank = 0;
};
BOOST_DESCRIBE_STRUCT(LeaderboardMessageRanking, (), (Score, Rank, Division, PromoteRank, DemoteRank))

} // namespace GameServer
