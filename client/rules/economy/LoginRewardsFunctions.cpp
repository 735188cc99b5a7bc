/*
 * Forwards each question about login rewards to the backend's manager by function name and turns
 * the answer into a plain value, a span of time or a list of records. Nothing is kept here between
 * calls, so two getters called in turn may reflect different states of the manager. Some calls
 * also pass the client's clock as Unix time, because their answer is worked out for a given
 * moment.
 */
#include "client/rules/economy/LoginRewardsFunctions.h"

#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"

namespace GameServer {

using Registry::loginrewards_manager;
using ServerTime::ClientTimeToUnixTime;

// Takes the moment from the caller instead of reading the client's clock as the other timed calls
// here do.
bool LoginRewardsFunctions::IsUpdateRequired(DateTime currentTime) const
{
    return loginrewards_manager.Call("is_update_required", currentTime.UnixSeconds()).IsPositive();
}

int LoginRewardsFunctions::GetAvailableRewardsCount() const
{
    return loginrewards_manager.Call("get_available_rewards_count", ClientTimeToUnixTime()).GetInt();
}

bool LoginRewardsFunctions::IsFirstTimeLoginAvailable() const
{
    return loginrewards_manager.Call("is_first_time_login_available").IsPositive();
}

std::vector<LoginRewardData> LoginRewardsFunctions::GetFirstTimeLoginRewards() const
{
    return loginrewards_manager.Call("get_active_first_time_daily_rewards").GetList<LoginRewardData>();
}

int LoginRewardsFunctions::GetAvailableFirstDayRewardsCount() const
{
    return loginrewards_manager.Call("get_available_first_day_rewards_count").GetInt();
}

// The manager answers with an end time, and GetTimeLeft turns it into the span that is left.
TimeSpan LoginRewardsFunctions::GetFirstDayTimeRemaining() const
{
    return loginrewards_manager.Call("get_first_time_end_time").GetTimeLeft();
}

bool LoginRewardsFunctions::IsDailyLoginAvailable() const
{
    return loginrewards_manager.Call("is_daily_login_available").IsPositive();
}

// Asked for with the current time, unlike the first-time and weekly lists, so the answer can
// change as the clock moves on.
std::vector<LoginRewardData> LoginRewardsFunctions::GetDailyLoginRewards() const
{
    return loginrewards_manager.Call("get_active_daily_rewards", ClientTimeToUnixTime()).GetList<LoginRewardData>();
}

int LoginRewardsFunctions::GetAvailableDailyRewardsCount() const
{
    return loginrewards_manager.Call("get_available_daily_rewards_count", ClientTimeToUnixTime()).GetInt();
}

TimeSpan LoginRewardsFunctions::GetTimeToNextReward() const
{
    return loginrewards_manager.Call("get_daily_end_time").GetTimeLeft();
}

int LoginRewardsFunctions::GetDailyLoginDayIndex() const
{
    return loginrewards_manager.Call("get_daily_login_reward_day_index").GetInt();
}

// Sent with the clock, while GetDailyLoginDayIndex is not, so the two need not name the same
// place.
int LoginRewardsFunctions::GetDailyLoginHighlightRewardIndex() const
{
    return loginrewards_manager.Call("get_daily_login_highlight_reward_index", ClientTimeToUnixTime()).GetInt();
}

bool LoginRewardsFunctions::IsWeeklyLoginAvailable() const
{
    return loginrewards_manager.Call("is_weekly_login_available").IsPositive();
}

std::vector<LoginRewardData> LoginRewardsFunctions::GetWeeklyLoginRewards() const
{
    return loginrewards_manager.Call("get_weekly_rewards").GetList<LoginRewardData>();
}

int LoginRewardsFunctions::GetAvailableWeeklyRewardsCount() const
{
    return loginrewards_manager.Call("get_available_weekly_rewards_count").GetInt();
}

int LoginRewardsFunctions::GetWeeklyRewardDayIndex() const
{
    return loginrewards_manager.Call("get_weekly_reward_day_index").GetInt();
}

} // namespace GameServer
