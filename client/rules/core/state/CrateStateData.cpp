#include "client/rules/core/state/CrateStateData.h"

#include "client/rules/core/ServerTime.h"
#include "client/rules/core/tuning/CrateTuningData.h"
#include "client/rules/core/tuning/TuningData.h"

namespace GameServer {

CrateStateData CrateStateData::Create(const TuningData& tuning)
{
    CrateStateData state;
    state.MatchCrates.resize(NUM_SLOTS);
    state.FixUp(tuning);
    return state;
}

void CrateStateData::FixUp(const TuningData& tuning)
{
    // A new queue has already waited for the crates that a player starts with.
    for (const auto& [key, type] : tuning.crates->CrateTypes)
        if (!CrateQueues.Contains(key))
            CrateQueues.Add(key, {}).prevTime = ServerTime::UtcNow() - type.WaitTime * type.StartCrates;
}

} // namespace GameServer
