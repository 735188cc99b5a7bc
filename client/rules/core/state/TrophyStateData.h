#pragma once

#include "client/Prelude.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct TuningData;

struct TrophyStateData {
    int64_t Max = 0;
    std::vector<int64_t> TrophyProgressByWorld;
    int CurrentWorldIndex = 0;

    // Gives each tuned world an entry, and drops none.
    void Init(const TuningData&);
};
BOOST_DESCRIBE_STRUCT(TrophyStateData, (), (Max, TrophyProgressByWorld, CurrentWorldIndex))

} // namespace GameServer
