#pragma once

#include "client/Prelude.h"
#include "client/rules/core/state/MatchResultStateData.h"

namespace GameServer {

class MatchFunctions {
public:
    using CareerStats = MatchResultStateData::CareerStats;

    // Brings stored rows to the present columns: new ones start at 0, and those that are gone are dropped.
    static void InitStatKeys(MatchResultStateData&);
    static void InitStatKeys(CareerStats&, const std::vector<std::string>& statKeys);

    static void UpdateSumStats(MatchResultStateData&);
    static void UpdateSumStats(CareerStats&);
};

} // namespace GameServer
