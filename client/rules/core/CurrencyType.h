#pragma once

#include "client/Prelude.h"
#include "engine/base/Enum.h"

namespace GameServer {

// A currency's key is its name. Count ends the currencies of the balance.
BOOST_DEFINE_ENUM_CLASS(CurrencyType, Premium, Regular, XP, Trophy, Event1, DailyQuestPoint, WeeklyQuestPoint,
                        SeasonTicket, RookieExchange, ProExchange, AllstarExchange, RookieToken, ProToken, AllstarToken,
                        LegendaryToken, RookieEquipmentExchange, ProEquipmentExchange, AllstarEquipmentExchange,
                        RookieEquipmentToken, ProEquipmentToken, AllstarEquipmentToken, LegendaryEquipmentToken,
                        EventToken, PremiumToken, GenericToken, Count, Energy, Fame)

} // namespace GameServer
