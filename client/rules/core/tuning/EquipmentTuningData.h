/*
 * Holds the tuning of equipment: definitions by string key, and upgrade prices in a table by
 * rarity and level.
 */
#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/CurrencyDict.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct EquipmentTuningData {
    // Separate from the record of the same name in CardsTuningData, which also has XP; the
    // enclosing struct keeps the two apart.
    struct LevelUpgradeRequirements {
        int Duplicates = 0;
        CurrencyDict Price;
    };

    struct CardDef {
        // Starts off, so equipment has to be switched on in the data.
        bool Enabled = false;
        int Rarity = 0;
        int SalaryCost = 0;
        std::string EquipmentType;
        CurrencyDict Cost;
    };

    // By rarity, then by level.
    std::vector<std::vector<LevelUpgradeRequirements>> UpgradeRequirements;
    vtDictionary<std::string, CardDef> Equipment;
};

BOOST_DESCRIBE_STRUCT(EquipmentTuningData::LevelUpgradeRequirements, (), (Duplicates, Price))
BOOST_DESCRIBE_STRUCT(EquipmentTuningData::CardDef, (), (Enabled, Rarity, SalaryCost, EquipmentType, Cost))
BOOST_DESCRIBE_STRUCT(EquipmentTuningData, (), (UpgradeRequirements, Equipment))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::EquipmentTuningData>();
