#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct AchievementsStateData {
    vtDictionary<std::string, int> Progress;

    // An achievement that is asked for counts from then on.
    int GetProgress(std::string_view achievementId) { return Progress.FindOrAdd(achievementId); }
    int GetProgressCount() const { return static_cast<int>(Progress.size()); }
};
BOOST_DESCRIBE_STRUCT(AchievementsStateData, (), (Progress))

} // namespace GameServer
