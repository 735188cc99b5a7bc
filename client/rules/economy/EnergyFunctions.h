#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/TuningFacade.h"
#include "engine/base/DateTime.h"

namespace GameServer {

// While energy is switched on, matches cost it in place of coins. It comes back with time.
class EnergyFunctions final : public TuningFacade<EnergyFunctions> {
public:
    using TuningFacade::TuningFacade;

    // True as well while there is no tuning.
    bool IsEnabled() const;
    bool ShouldShowVideo() const;

    double GetMaxEnergyCount() const;
    // With what has come back since the last update.
    int64_t EnergyAllCount() const;
    bool IsUpdateRequired(DateTime currentTime) const;
    // The time left until the next refill, or zero.
    TimeSpan EnergyRefillEndTime() const;
    // The refill that is for sale: its premium "cost", its "count", and "can_afford" as 0 or 1.
    vtDictionary<std::string, int64_t> EnergyConversionData() const;
};

} // namespace GameServer
