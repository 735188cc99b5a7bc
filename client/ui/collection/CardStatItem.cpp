#include "client/ui/collection/CardStatItem.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(CardStatItem);

void CardStatItem::SetEquipmentStatItem(std::shared_ptr<GameServerManager::GameStateApi>, bool, const EquipmentStat&)
{
    NotYetBuilt("CardStatItem.SetEquipmentStatItem");
}
