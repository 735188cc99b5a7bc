/*
 * Turns the enum form into its name and delegates to the string constructor.
 */
#include "client/common/events/AppEvents.h"

#include "client/rules/core/CurrencyType.h"

GameEvents::SetDynamicHeaderCurrencyEvent::SetDynamicHeaderCurrencyEvent(GameServer::CurrencyType type)
    : SetDynamicHeaderCurrencyEvent(EnumName(type))
{}
