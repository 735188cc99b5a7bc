#pragma once

#include "client/Prelude.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/TuningFacade.h"
#include "engine/base/DateTime.h"

namespace GameServer {

// Offers that are bought once and pay on each day of a run. While one runs, crates in the slots can wait in a queue.
class DailyRewardsFunctions final : public TuningFacade<DailyRewardsFunctions> {
public:
    struct OfferData {
        // Also the key of the product that starts it.
        std::string OfferId;
        std::string VisualKey;
        std::string ValueBadge;
        std::string ValueBadgeNumber;
        // 0 on the day of purchase.
        int DayIndex = 0;
        int TotalDays = 0;
        CurrencyDict PurchaseReward;
        CurrencyDict DailyReward;
        CurrencyDict TotalReward;
    };

    using TuningFacade::TuningFacade;

    bool IsUpdateRequired(DateTime currentTime) const;
    // Whether one can be bought.
    bool HasDailyRewardOffers(DateTime currentTime) const;
    std::vector<OfferData> GetAllOffers(DateTime currentTime) const;

    // The one that runs. No time is negative.
    bool HasActiveDailyRewards(DateTime currentTime) const;
    std::optional<OfferData> GetActiveOfferData(DateTime currentTime) const;
    TimeSpan GetTimeRemaining() const;
    TimeSpan GetTimeUntilNextReward() const;
    bool HasRewardAvailable() const;

    // The queue.
    bool IsCrateQueueUpdateRequired(DateTime currentTime) const;
    // Whether a timer may start.
    bool CanOpenCrate() const;
    bool CanQueueCrate(int slotIndex) const;
    // Counted from 0.
    int GetCrateQueueIndex(int slotIndex) const;
    int GetCrateQueuedCratesCount() const;
};

BOOST_DESCRIBE_STRUCT(DailyRewardsFunctions::OfferData, (),
                      (OfferId, VisualKey, ValueBadge, ValueBadgeNumber, DayIndex, TotalDays, PurchaseReward,
                       DailyReward, TotalReward))

} // namespace GameServer
