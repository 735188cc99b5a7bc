/*
 * Passes notifications on to the platform's NotificationCenter, which keeps and shows them;
 * nothing is stored here. Init has to register the channel before a notification that names it is
 * sent. The id is the only handle on a notification afterwards, and the cancelling functions
 * differ in whether they go by id and in whether they reach scheduled notifications, displayed
 * ones or both.
 */
#include "client/services/notifications/LocalNotification.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/core/Clock.h"
#include "engine/localisation/Translations.h"
#include "engine/math/RandomGenerator.h"
#include "platform/notifications/NotificationCenter.h"

using platform::NotificationCenter;
using Which = NotificationCenter::Which;

void LocalNotification::Init()
{
    NotificationCenter::Current().RegisterChannel(
        {.id = kChannel,
         .name = Translations::Text("LOCAL_NOTIFICATION_CHANNEL_NAME"),
         .description = Translations::Text("LOCAL_NOTIFICATION_CHANNEL_DESCRIPTION"),
         .canShowBadge = true,
         .enableLights = true,
         .enableVibration = true,
         .lockScreenVisibility = NotificationCenter::LockScreenVisibility::Public});
}

int LocalNotification::SendNotification(int id, TimeSpan delay, const Content& content)
{
    // The remainder below a second is taken off: 90.7 seconds lose 0.7 and become 90. A negative
    // delay is cut towards zero, as % keeps the sign, so -1.5 becomes -1.
    const TimeSpan whole = TimeSpan::FromTicks(delay.Ticks() - delay.Ticks() % TimeSpan::kTicksPerSecond);
    Log::Info(Format("SendNotification[{0}] {1} {2} {3}", id, content.title, content.message,
                     whole.ToString("dd'd 'hh'h 'mm'm 'ss's'")));
    NotificationCenter::Current().Schedule({.id = id,
                                            .channel = content.channel,
                                            .title = content.title,
                                            .text = content.message,
                                            .smallIcon = "notify_icon_small",
                                            .largeIcon = content.bigIcon,
                                            .fireTime = Clock::LocalNow() + whole,
                                            .color = content.bgColor,
                                            .number = content.badgeNumber});
    return id;
}

int LocalNotification::SendNotification(TimeSpan delay, const Content& content)
{
    // The range starts at 0, so the id is not negative. A caller who may want to cancel this one
    // notification has to keep the answer.
    const int id = RandomGenerator(Clock::TickCount()).Integer(0, std::numeric_limits<int>::max());
    return SendNotification(id, delay, content);
}

void LocalNotification::CancelScheduledNotification(int id)
{
    // One that is already on display stays there.
    NotificationCenter::Current().Cancel(id, Which::Scheduled);
}

void LocalNotification::CancelDisplayedNotification(int id)
{
    NotificationCenter::Current().Cancel(id, Which::Displayed);
}

void LocalNotification::CancelNotification(int id)
{
    NotificationCenter::Current().Cancel(id, Which::Both);
}

void LocalNotification::ClearScheduledNotifications()
{
    NotificationCenter::Current().CancelAll(Which::Scheduled);
}

void LocalNotification::ClearDisplayedNotifications()
{
    NotificationCenter::Current().CancelAll(Which::Displayed);
}

void LocalNotification::ClearNotifications()
{
    NotificationCenter::Current().CancelAll(Which::Both);
}
