/*
 * Fits the list of trophy progress to the number of tuned worlds.
 */
#include "client/rules/core/state/TrophyStateData.h"

#include "client/rules/core/tuning/RankTuningData.h"
#include "client/rules/core/tuning/TuningData.h"

namespace GameServer {

void TrophyStateData::Init(const TuningData& tuning)
{
    // With 3 entries and 5 worlds, two zeros are appended; with 6 entries nothing changes.
    // Existing progress keeps its index. tuning.rank has to be set before this call.
    TrophyProgressByWorld.resize(std::max(TrophyProgressByWorld.size(), tuning.rank->MaxTrophies.size()));
}

} // namespace GameServer
