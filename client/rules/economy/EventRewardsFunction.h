#pragma once

#include "client/Prelude.h"
#include "client/rules/core/TuningFacade.h"
#include "client/rules/core/state/EventRewardTierInfo.h"

namespace GameServer {

// The card pack that is sold for event tokens, and gets better with each one bought.
class EventRewardsFunction final : public TuningFacade<EventRewardsFunction> {
public:
    using TuningFacade::TuningFacade;

    bool IsUnlocked() const;
    // A crate key. Empty until the kit has chosen one.
    std::string GetEventCardPack() const;
    CurrencyDict GetEventCardPackCost() const;
    std::optional<EventRewardTierInfo> GetEventCardPackData() const;
    // Has "Count" and "Cost" if several can be bought at once.
    JSONNode GetMultiPullInfo() const;

    DateTime GetEventPackExpireTime() const;
    bool ShouldResetEventPack(DateTime utcNow) const { return utcNow >= GetEventPackExpireTime(); }
    // Negative once the pack has expired.
    TimeSpan GetCardOffersTimeRemaining(DateTime utcNow) const { return GetEventPackExpireTime() - utcNow; }
};

} // namespace GameServer
