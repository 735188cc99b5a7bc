/*
 * Holds the energy tuning: two switches, a refill time and lists of whole numbers looked up by
 * position.
 */
#pragma once

#include "client/Prelude.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct EnergyTuningData {
    bool Enabled = false;
    bool WatchVideoEnabled = false;
    // A plain int, not a TimeSpan, so the unit is not in the type.
    int RefillTime = 0;
    std::vector<int> EnergyPerXPLevel;
    std::vector<int> StadiumEntryRequirements;
    std::vector<int> CoinRewards;
};

BOOST_DESCRIBE_STRUCT(EnergyTuningData, (),
                      (Enabled, WatchVideoEnabled, RefillTime, EnergyPerXPLevel, StadiumEntryRequirements, CoinRewards))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::EnergyTuningData>();
