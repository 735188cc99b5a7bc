#pragma once

#include "client/rules/core/state/OpEventInfo.h"

// The operated event of this moment, of whatever kind. Where there is none, the answer is not valid.
namespace ActiveEvent {

GameServer::OpEventInfo Any();
// Only if the player has reached events of its kind.
GameServer::OpEventInfo Unlocked();

} // namespace ActiveEvent
