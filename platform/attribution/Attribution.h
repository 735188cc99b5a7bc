#pragma once

#include "platform/purchasing/Product.h"

#include <memory>
#include <string_view>

namespace platform {

// The service that finds out which campaign brought a player, and what that player earns the game.
class Attribution {
public:
    struct AdData {
        std::string adPlatform;
        std::string currency;
        double revenue = 0;
        std::string adUnitId;
        std::string adUnitName;
        std::string impressionId;
        std::string networkName;
        std::string placementName;
        std::string adType;
    };

    // The local one, unless another was installed in this run of the engine.
    static Attribution& Current();
    static void Install(std::unique_ptr<Attribution>);

    virtual ~Attribution() = default;

    // It never starts by itself.
    virtual void Start(std::string_view key, std::string_view secret, std::string_view customUserId) = 0;

    virtual bool IsAllTrackingStopped() const = 0;
    virtual void StopAllTracking() = 0;
    virtual void ResumeAllTracking() = 0;
    virtual void TrackingOptIn() = 0;
    virtual void LimitDataSharing(bool) = 0;

    virtual void Event(std::string_view name) = 0;
    virtual void AdRevenue(const AdData&) = 0;
    virtual void InAppPurchase(const Purchasing::Product&, bool isRestored) = 0;
};

} // namespace platform
