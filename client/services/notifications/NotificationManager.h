#pragma once

#include "client/common/Singleton.h"
#include "client/services/notifications/LocalNotification.h"

// Schedules the reminders when the player leaves the game, and cancels them when they are back.
class NotificationManager : public PersistentSingleton<NotificationManager> {
public:
    // From this id on, each one is warned of.
    static constexpr int MAX_NOTIFICATIONS = 50;

    // Cancels all, and with true schedules them anew, once for each time away.
    void SetNotifications(bool shouldSet);
    void ClearNotifications();
    // Answers its id.
    int SendNotification(TimeSpan delay, const LocalNotification::Content&);
    // A far-off reminder of the free crate, outside the numbering.
    static void SetEmptyNotification();

    // The answer changes nothing: the host drops what the player does not want.
    void RequestAuthorization();
    Routine RequestAndroidNotificationPermission();

private:
    void OnStart() override;
    void OnPause(bool paused) override { SetNotifications(paused); }
    int GetNextId();

    bool m_notificationsSet = false;
    int m_nextId = 0;

    BOOST_DESCRIBE_CLASS(NotificationManager, (PersistentSingleton<NotificationManager>), (), (), ())
};
