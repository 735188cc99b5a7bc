#include "client/rules/economy/DailyRewardsFunctions.h"

#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"

namespace GameServer {

using Registry::dailyrewards_manager;

bool DailyRewardsFunctions::IsUpdateRequired(DateTime currentTime) const
{
    return dailyrewards_manager.Call("is_update_required", currentTime.UnixSeconds()).IsPositive();
}

bool DailyRewardsFunctions::HasDailyRewardOffers(DateTime currentTime) const
{
    return dailyrewards_manager.Call("has_daily_reward_offers", currentTime.UnixSeconds()).IsPositive();
}

std::vector<DailyRewardsFunctions::OfferData> DailyRewardsFunctions::GetAllOffers(DateTime currentTime) const
{
    return dailyrewards_manager.Call("get_all_offers_data", currentTime.UnixSeconds()).GetList<OfferData>();
}

bool DailyRewardsFunctions::HasActiveDailyRewards(DateTime currentTime) const
{
    return dailyrewards_manager.Call("has_active_daily_rewards", currentTime.UnixSeconds()).IsPositive();
}

std::optional<DailyRewardsFunctions::OfferData> DailyRewardsFunctions::GetActiveOfferData(DateTime currentTime) const
{
    return dailyrewards_manager.Call("get_active_rewards_data", currentTime.UnixSeconds()).GetRecord<OfferData>();
}

TimeSpan DailyRewardsFunctions::GetTimeRemaining() const
{
    return dailyrewards_manager.Call("get_end_time").GetTimeLeft();
}

TimeSpan DailyRewardsFunctions::GetTimeUntilNextReward() const
{
    return dailyrewards_manager.Call("get_next_reward_time").GetTimeLeft();
}

bool DailyRewardsFunctions::HasRewardAvailable() const
{
    return HasActiveDailyRewards(ServerTime::UtcNow()) && GetTimeUntilNextReward() == TimeSpan();
}

bool DailyRewardsFunctions::IsCrateQueueUpdateRequired(DateTime currentTime) const
{
    return dailyrewards_manager.Call("is_crate_queue_update_required", currentTime.UnixSeconds()).IsPositive();
}

bool DailyRewardsFunctions::CanOpenCrate() const
{
    return dailyrewards_manager.Call("can_start_crate_timer").IsPositive();
}

bool DailyRewardsFunctions::CanQueueCrate(int slotIndex) const
{
    return dailyrewards_manager.Call("can_queue_crates", slotIndex).IsPositive();
}

int DailyRewardsFunctions::GetCrateQueueIndex(int slotIndex) const
{
    return dailyrewards_manager.Call("get_crate_queue_index", slotIndex).GetInt();
}

int DailyRewardsFunctions::GetCrateQueuedCratesCount() const
{
    return dailyrewards_manager.Call("get_crate_queued_count").GetInt();
}

} // namespace GameServer
