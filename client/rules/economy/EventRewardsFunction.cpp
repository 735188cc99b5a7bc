#include "client/rules/economy/EventRewardsFunction.h"

#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"

namespace GameServer {

using Registry::eventrewards_manager;
using ServerTime::ClientTimeToUnixTime;

bool EventRewardsFunction::IsUnlocked() const
{
    return eventrewards_manager.Call("is_unlocked").GetBool();
}

std::string EventRewardsFunction::GetEventCardPack() const
{
    return eventrewards_manager.Call("get_event_reward_pack").GetString();
}

CurrencyDict EventRewardsFunction::GetEventCardPackCost() const
{
    return eventrewards_manager.Call("get_event_reward_cost", ClientTimeToUnixTime()).GetCurrency();
}

std::optional<EventRewardTierInfo> EventRewardsFunction::GetEventCardPackData() const
{
    const Answer progress = eventrewards_manager.Call("get_event_rewards_progress_data", ClientTimeToUnixTime());
    return EventRewardTierInfo::FromJSONNode(progress.GetJSONNode());
}

JSONNode EventRewardsFunction::GetMultiPullInfo() const
{
    return eventrewards_manager.Call("get_event_reward_multi_pull_option", ClientTimeToUnixTime()).GetJSONNode();
}

DateTime EventRewardsFunction::GetEventPackExpireTime() const
{
    return eventrewards_manager.Call("get_event_pack_expire_time").GetDate();
}

} // namespace GameServer
