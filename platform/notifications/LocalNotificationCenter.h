#pragma once

#include "platform/notifications/NotificationCenter.h"
#include "platform/stand_in/StandIn.h"

namespace platform {

// Only keeps the list: nothing pops up. A notification counts as displayed from its fire time on.
class LocalNotificationCenter final : public NotificationCenter, public StandIn {
public:
    LocalNotificationCenter()
        : StandIn("notifications")
    {}

    void RegisterChannel(const Channel&) override;
    void Schedule(const Notification&) override;
    void Cancel(int id, Which) override;
    void CancelAll(Which) override;
    void RequestPermission() override;
    PermissionStatus Permission() const override { return m_permission; }

    const std::vector<Notification>& Notifications() const { return m_notifications; }

private:
    std::vector<Notification> m_notifications;
    PermissionStatus m_permission = PermissionStatus::NotRequested;
};

} // namespace platform
