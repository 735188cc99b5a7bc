#include "platform/notifications/LocalNotificationCenter.h"

#include "engine/core/Clock.h"
#include "platform/Installed.h"

namespace platform {

using namespace engine;

namespace {

using Which = NotificationCenter::Which;

bool IsAmong(const NotificationCenter::Notification& notification, Which which)
{
    return which == Which::Both || (which == Which::Displayed) == (notification.fireTime <= Clock::LocalNow());
}

} // namespace

NotificationCenter& NotificationCenter::Current()
{
    return *Installed<NotificationCenter, LocalNotificationCenter>();
}

void NotificationCenter::Install(std::unique_ptr<NotificationCenter> service)
{
    Installed<NotificationCenter, LocalNotificationCenter>() = std::move(service);
}

void LocalNotificationCenter::RegisterChannel(const Channel& channel)
{
    Note("RegisterChannel", {{"id", channel.id}, {"name", channel.name}, {"description", channel.description}});
}

void LocalNotificationCenter::Schedule(const Notification& notification)
{
    Note("Schedule", {{"id", notification.id},
                      {"fireTime", notification.fireTime.ToString("yyyy-MM-dd HH:mm:ss")},
                      {"title", notification.title},
                      {"text", notification.text},
                      {"number", notification.number}});
    std::erase_if(m_notifications, [&](const Notification& each) { return each.id == notification.id; });
    m_notifications.push_back(notification);
}

void LocalNotificationCenter::Cancel(int id, Which which)
{
    Note("Cancel", {{"id", id}});
    std::erase_if(m_notifications, [&](const Notification& each) { return each.id == id && IsAmong(each, which); });
}

void LocalNotificationCenter::CancelAll(Which which)
{
    Note("CancelAll");
    std::erase_if(m_notifications, [&](const Notification& each) { return IsAmong(each, which); });
}

void LocalNotificationCenter::RequestPermission()
{
    m_permission = PermissionStatus::RequestPending;
    Request("RequestPermission", {}, {},
            [this](bool allowed) { m_permission = allowed ? PermissionStatus::Allowed : PermissionStatus::Denied; });
}

} // namespace platform
