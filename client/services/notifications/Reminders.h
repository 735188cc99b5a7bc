#pragma once

#include "client/services/notifications/LocalNotification.h"
#include "client/session/GameServerManager.h"

#include <vector>

struct Reminder {
    // From now by the rules' clock, and always positive.
    TimeSpan delay;
    LocalNotification::Content content;
};

// What will become ready or run out while the player is away, in the order in which it is numbered.
namespace Reminders {

std::vector<Reminder> For(const GameServerManager::GameStateApi&);
std::vector<Reminder> ForTutorial();

} // namespace Reminders
