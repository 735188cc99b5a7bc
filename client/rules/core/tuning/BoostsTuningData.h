#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/Section.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct BoostTuningData {
    // Stands for a boost that is not tuned.
    static const BoostTuningData None;

    bool Enabled = false;
    bool Hidden = false;
    std::string Type;
    CurrencyDict Cost;
};

struct BoostSettingsData {
    bool Enabled = false;
    // These two keep their values when the document leaves them out.
    int MaxUsesPerInning = 1;
    float BoostTurnWaitTime = 2;

    static void MarkFields(Marks<BoostSettingsData>&);
};

struct BoostsTuningData {
    // Nobody reads it: each boost says itself whether it is enabled.
    std::vector<std::string> EnabledBoosts;
    vtDictionary<std::string, BoostTuningData> Boosts;
    Section<BoostSettingsData> Settings;
};

BOOST_DESCRIBE_STRUCT(BoostTuningData, (), (Enabled, Hidden, Type, Cost))
BOOST_DESCRIBE_STRUCT(BoostSettingsData, (), (Enabled, MaxUsesPerInning, BoostTurnWaitTime))
BOOST_DESCRIBE_STRUCT(BoostsTuningData, (), (EnabledBoosts, Boosts, Settings))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::BoostsTuningData>();
