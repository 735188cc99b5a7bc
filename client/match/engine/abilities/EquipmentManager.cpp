#include "client/match/engine/abilities/EquipmentManager.h"

#include "client/common/NotYetBuilt.h"

float EquipmentHandler::GetMultiplier() const
{
    NotYetBuilt("EquipmentHandler.GetMultiplier");
    return 0;
}

float EquipmentHandler::GetMax() const
{
    NotYetBuilt("EquipmentHandler.GetMax");
    return 0;
}

float EquipmentHandler::GetMin() const
{
    NotYetBuilt("EquipmentHandler.GetMin");
    return 0;
}

void EquipmentManager::Setup(Ref<MatchManager>)
{
    NotYetBuilt("EquipmentManager.Setup");
}

EquipmentHandler EquipmentManager::GetEquipment(EquipmentOperations, int) const
{
    NotYetBuilt("EquipmentManager.GetEquipment");
    return {};
}

float EquipmentManager::GetAbilityChanceCalculation(Ref<AbilityData>, const std::string&, int) const
{
    NotYetBuilt("EquipmentManager.GetAbilityChanceCalculation");
    return 0;
}
