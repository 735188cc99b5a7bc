/*
 * Fills the equipment dictionaries from plain lists, where the place in the list decides the slot.
 * Create passes lists of blank ids and zero levels.
 */
#include "client/rules/core/state/EquipmentStateData.h"

namespace GameServer {

namespace {

template<class Value>
void FillSlots(vtDictionary<EquipmentType, Value>& slots, const std::vector<Value>& values)
{
    // Index 0 goes to the type with the value 0, so reordering EquipmentType would move items to
    // other slots.
    for (size_t i = 0; i < values.size(); ++i)
        slots.Set(static_cast<EquipmentType>(i), values[i]);
}

} // namespace

EquipmentStateData EquipmentStateData::Create()
{
    constexpr auto kSlots = static_cast<size_t>(EquipmentType::COUNT);
    EquipmentStateData equipment;
    equipment.SetActiveEquipment(std::vector<std::string>(kSlots));
    equipment.SetActiveEquipmentLevels(std::vector<int>(kSlots));
    return equipment;
}

void EquipmentStateData::SetActiveEquipment(const std::vector<std::string>& ids)
{
    FillSlots(ActiveEquipment, ids);
}

void EquipmentStateData::SetActiveEquipmentLevels(const std::vector<int>& levels)
{
    FillSlots(ActiveEquipmentLevels, levels);
}

} // namespace GameServer
