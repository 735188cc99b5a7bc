/*
 * Keeps the host's notifications in step with the player's presence: OnPause leads to
 * SetNotifications, which cancels what is there and, on leaving, schedules the list that Reminders
 * plans. Ids come from m_nextId, which ClearNotifications sets back to 0 together with the
 * cancelling, so the numbering restarts only when the earlier notifications are withdrawn.
 */
#include "client/services/notifications/NotificationManager.h"

#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/services/TimeLimit.h"
#include "client/services/notifications/Reminders.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"
#include "platform/notifications/NotificationCenter.h"

using platform::NotificationCenter;

REGISTER_CLASS(NotificationManager);

void NotificationManager::SetNotifications(bool shouldSet)
{
    Log::Info("ClearNotifications");
    ClearNotifications();
    // The plan is read from the game state, so without a ready server the cancelling is all that
    // happens.
    if (!GameServerManager::IsReady())
        return;
    if (std::exchange(m_notificationsSet, shouldSet) || !shouldSet)
        return;

    const bool isInTutorial = Tutorial::IsActive();
    if (!isInTutorial)
        Log::Info("SetNotifications");
    const auto gamestate = GameServerManager::GetGameStateApi();
    for (const Reminder& reminder : isInTutorial ? Reminders::ForTutorial() : Reminders::For(*gamestate))
        SendNotification(reminder.delay, reminder.content);
}

void NotificationManager::ClearNotifications()
{
    m_nextId = 0;
    LocalNotification::ClearNotifications();
}

int NotificationManager::SendNotification(TimeSpan delay, const LocalNotification::Content& content)
{
    return LocalNotification::SendNotification(GetNextId(), delay, content);
}

void NotificationManager::SetEmptyNotification()
{
    // Takes a drawn id, so m_nextId does not move. ClearNotifications cancels this one too, as it
    // goes by no id.
    LocalNotification::SendNotification(TimeSpan::FromDays(15),
                                        {.title = Translations::Text("NOTIFICATION_FREE_CRATE_TITLE"),
                                         .message = Translations::Text("NOTIFICATION_FREE_CRATE_ACTIVE")});
}

void NotificationManager::RequestAuthorization()
{
    StartRoutine(RequestAndroidNotificationPermission());
}

Routine NotificationManager::RequestAndroidNotificationPermission()
{
    NotificationCenter::Current().RequestPermission();
    // The lambda writes to hasTimedOut by reference and must not run once this routine has ended;
    // binding it to the local `wait` ties it to that lifetime.
    const Tracked wait;
    bool hasTimedOut = false;
    CallAfterWaiting(TimeLimit::kForPlayer, {&wait, [&] { hasTimedOut = true; }});
    while (!hasTimedOut &&
           NotificationCenter::Current().Permission() == NotificationCenter::PermissionStatus::RequestPending)
        co_await NextFrame{};
}

void NotificationManager::OnStart()
{
    LocalNotification::Init();
    ClearNotifications();
}

int NotificationManager::GetNextId()
{
    // Only a warning: id 50 is still handed out and used.
    if (m_nextId >= MAX_NOTIFICATIONS)
        Log::Warning(Format("MAX_NOTIFICATIONS |{0}| Exceeded.  Increase Limit.", MAX_NOTIFICATIONS));
    return m_nextId++;
}
