#pragma once

#include "platform/attribution/Attribution.h"
#include "platform/journal/Journal.h"

namespace platform {

// Writes to the journal all but keys and receipts.
class LocalAttribution : public Attribution {
public:
    static constexpr std::string_view kService = "attribution";

    void Start(std::string_view, std::string_view, std::string_view customUserId) override
    {
        Journal::Write(kService, "Start", {{"user", customUserId}});
    }

    bool IsAllTrackingStopped() const override { return m_isStopped; }

    void StopAllTracking() override
    {
        m_isStopped = true;
        Journal::Write(kService, "StopAllTracking");
    }

    void ResumeAllTracking() override
    {
        m_isStopped = false;
        Journal::Write(kService, "ResumeAllTracking");
    }

    void TrackingOptIn() override { Journal::Write(kService, "TrackingOptIn"); }
    void LimitDataSharing(bool limit) override { Journal::Write(kService, "LimitDataSharing", {{"limit", limit}}); }
    void Event(std::string_view name) override { Journal::Write(kService, "Event", {{"name", name}}); }

    void AdRevenue(const AdData& ad) override
    {
        Journal::Write(kService, "AdRevenue",
                       {{"platform", ad.adPlatform},
                        {"currency", ad.currency},
                        {"revenue", ad.revenue},
                        {"unitId", ad.adUnitId},
                        {"unitName", ad.adUnitName},
                        {"impression", ad.impressionId},
                        {"network", ad.networkName},
                        {"placement", ad.placementName},
                        {"type", ad.adType}});
    }

    void InAppPurchase(const Purchasing::Product& product, bool isRestored) override
    {
        Journal::Write(kService, "InAppPurchase", {{"product", product.definition.id}, {"restored", isRestored}});
    }

private:
    bool m_isStopped = false;
};

} // namespace platform
