#pragma once

#include "client/Prelude.h"
#include "engine/base/TimeSpan.h"
#include "engine/math/Color.h"

#include <string>

// Hands notifications to the host system. Their channel decides about sound, lights and vibration.
namespace LocalNotification {

inline constexpr const char* kChannel = "default";

// The texts are translated already.
struct Content {
    std::string title;
    std::string message;
    int badgeNumber = 0;
    Color bgColor = Colors::kGray;
    std::string bigIcon;
    std::string channel = kChannel;
};

// Registers the channel.
void Init();

// Both cut the delay to whole seconds and answer the id, which the second one draws.
int SendNotification(int id, TimeSpan delay, const Content&);
int SendNotification(TimeSpan delay, const Content&);

void CancelScheduledNotification(int id);
void CancelDisplayedNotification(int id);
void CancelNotification(int id);
void ClearScheduledNotifications();
void ClearDisplayedNotifications();
void ClearNotifications();

} // namespace LocalNotification
