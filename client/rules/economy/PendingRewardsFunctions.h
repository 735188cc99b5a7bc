#pragma once

#include "client/Prelude.h"
#include "client/rules/core/TuningFacade.h"
#include "client/rules/economy/PendingReward.h"

namespace GameServer {

// The rewards that wait to be claimed, oldest first. A `mask` is any union of types.
class PendingRewardsFunctions final : public TuningFacade<PendingRewardsFunctions> {
public:
    using TuningFacade::TuningFacade;

    static void RunOnStart();

    int GetPendingRewardsCount(PendingReward::Type mask) const;
    bool HasPendingRewards(PendingReward::Type mask) const { return GetPendingRewardsCount(mask) > 0; }
    // Their ids.
    std::vector<std::string> GetPendingRewardsByType(PendingReward::Type mask) const;
    bool HasPendingRewardsByTypeAndRewardId(std::string_view pendingRewardId, PendingReward::Type mask) const;

    // Of the first entry with that id: two purchases of one product share theirs.
    std::optional<PendingReward> GetPendingRewardData(std::string_view id) const;
    std::optional<PendingReward::IAPResult> GetPendingRewardIAPResult(std::string_view id) const;
};

} // namespace GameServer
