#pragma once

#include "client/Prelude.h"
#include "client/rules/core/BoostType.h"
#include "client/rules/core/TuningFacade.h"
#include "client/rules/core/tuning/BoostsTuningData.h"
#include "engine/base/OrderedSet.h"

namespace GameServer {

// The power-ups of which the player takes an offensive and a defensive one into a match. An unknown id is no error.
class BoostFunctions final : public TuningFacade<BoostFunctions> {
public:
    using TuningFacade::TuningFacade;

    const BoostSettingsData& Settings() const { return *m_tuning->boosts->Settings; }
    bool Enabled() const { return Settings().Enabled; }
    int MaxUsesPerInning() const { return Settings().MaxUsesPerInning; }

    // In the order of the tuning.
    OrderedSet<std::string> EnabledBoosts() const;
    OrderedSet<std::string> HiddenBoosts() const;
    bool IsBoostEnabled(std::string_view boostID) const;
    bool IsBoostHidden(std::string_view boostID) const;
    // Null for an unknown id.
    const BoostTuningData* GetBoostTuning(std::string_view boostID) const;
    // The name of a BoostType.
    const std::string& GetBoostType(std::string_view boostID) const;
    const CurrencyDict& GetBoostCost(std::string_view boostID) const;

    // How many the player holds.
    int64_t GetBoostPurchases(std::string_view boostID) const;
    std::string GetActiveBoost(BoostType) const;
    // In the order of BoostType.
    std::vector<std::string> GetActiveBoosts() const;
    bool CanUseBoost(std::string_view boostID, int inning) const;
    // For an opponent, whose uses in the inning the caller has counted.
    bool CanUseBoost(int boostUses) const { return boostUses < MaxUsesPerInning(); }

private:
    OrderedSet<std::string> BoostsThatAre(bool BoostTuningData::* flag) const;
    const BoostTuningData& TuningOrNone(std::string_view boostID) const;
};

} // namespace GameServer
