#pragma once

#include "client/Prelude.h"
#include "engine/base/Enum.h"

namespace GameServer {

// The values index the lists that tuning keeps by rarity. No item has the last two.
BOOST_DEFINE_ENUM_CLASS(CardRarities, BEGINNER, ROOKIE, PRO, ALLSTAR, LEGENDARY, Count, ANY)
BOOST_DEFINE_ENUM_CLASS(EquipmentRarities, ROOKIE, PRO, ALLSTAR, LEGENDARY, Count, ANY)

} // namespace GameServer
