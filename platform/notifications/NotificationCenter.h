#pragma once

#include "engine/base/DateTime.h"
#include "engine/math/Color.h"

#include <memory>
#include <vector>

namespace platform {

// The host system's reminders, which it shows while the game is not running.
class NotificationCenter {
public:
    enum class Importance { None = 0, Low = 2, Default = 3, High = 4 };
    enum class LockScreenVisibility { Secret = -1, Private = 0, Public = 1 };
    enum class PermissionStatus { NotRequested, Allowed, Denied, DeniedDontAskAgain, RequestPending, BlockedForApp };
    enum class Which { Scheduled, Displayed, Both };

    struct Channel {
        std::string id;
        std::string name;
        std::string description;
        Importance importance = Importance::Default;
        bool canBypassDoNotDisturb = false;
        bool canShowBadge = false;
        bool enableLights = false;
        bool enableVibration = false;
        std::vector<int64_t> vibrationPattern;
        LockScreenVisibility lockScreenVisibility = LockScreenVisibility::Private;
    };

    struct Notification {
        int id = 0;
        std::string channel;
        std::string title;
        std::string text;
        std::string smallIcon;
        std::string largeIcon;
        // By the device's local clock.
        engine::DateTime fireTime;
        engine::Color color;
        int number = 0;
    };

    // The local one, unless another was installed in this run of the engine.
    static NotificationCenter& Current();
    static void Install(std::unique_ptr<NotificationCenter>);

    virtual ~NotificationCenter() = default;

    virtual void RegisterChannel(const Channel&) = 0;
    // In the place of one that has the same id.
    virtual void Schedule(const Notification&) = 0;
    virtual void Cancel(int id, Which) = 0;
    virtual void CancelAll(Which) = 0;

    // The status is RequestPending until the player has answered.
    virtual void RequestPermission() = 0;
    virtual PermissionStatus Permission() const = 0;
};

} // namespace platform
