#pragma once

#include "client/Prelude.h"
#include "client/session/GameServerManager.h"
#include "engine/core/Component.h"

struct EquipmentStat;

// One row of a card's or an item's stats.
class CardStatItem : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetEquipmentStatItem(std::shared_ptr<GameServerManager::GameStateApi>, bool canUpgrade, const EquipmentStat&);

private:
    BOOST_DESCRIBE_CLASS(CardStatItem, (Component), (), (), ())
};
