#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/EquipmentType.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct EquipmentStateData {
    vtDictionary<EquipmentType, std::string> ActiveEquipment;
    vtDictionary<EquipmentType, int> ActiveEquipmentLevels;

    // With every slot empty.
    static EquipmentStateData Create();

    // In the order of EquipmentType. Slots beyond the list keep what they have.
    void SetActiveEquipment(const std::vector<std::string>& ids);
    void SetActiveEquipmentLevels(const std::vector<int>& levels);
};
BOOST_DESCRIBE_STRUCT(EquipmentStateData, (), (ActiveEquipment, ActiveEquipmentLevels))

} // namespace GameServer
