/*
 * Puts questions about the player's quests to `dailyquests_manager` and turns each answer into a
 * plain C++ type. No quest state is kept here, so every call reflects what the manager answers at
 * that moment. Lists, reward counts and progress come from separate calls, and results fetched at
 * different moments need not agree. End times all pass through one method, which makes them into
 * time left.
 */
#include "client/rules/economy/DailyQuestsFunctions.h"

#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"

namespace GameServer {

using Registry::dailyquests_manager;
using ServerTime::ClientTimeToUnixTime;

bool DailyQuestsFunctions::IsUpdateRequired(DateTime currentTime) const
{
    // The time is the caller's and is sent in Unix seconds, whereas the questions about further
    // quests read the clock themselves.
    return dailyquests_manager.Call("is_update_required", currentTime.UnixSeconds()).IsPositive();
}

int DailyQuestsFunctions::GetMatchesRequiredForDailyQuestScreen() const
{
    return dailyquests_manager.Call("get_matches_required_for_daily_quest_screen").GetInt();
}

int DailyQuestsFunctions::GetActiveQuestCount() const
{
    return dailyquests_manager.Call("get_active_quest_count").GetInt();
}

int DailyQuestsFunctions::GetAvailableRewardsCount() const
{
    return dailyquests_manager.Call("get_available_rewards_count").GetInt();
}

bool DailyQuestsFunctions::IsTrackingStat(std::string_view statKey) const
{
    return dailyquests_manager.Call("is_tracking_stat", statKey).IsPositive();
}

TimeSpan DailyQuestsFunctions::GetTimeRemaining(std::string_view command) const
{
    // The answer is read as an end time and turned into the time left until then. A method that
    // answers a duration would be misread here, and `GetTimeUntilMoreQuests` handles that kind.
    return dailyquests_manager.Call(command).GetTimeLeft();
}

bool DailyQuestsFunctions::HasAdditionalQuests(std::string_view questType) const
{
    // The manager is given the client's time as Unix time, the same clock that
    // `GetTimeUntilMoreQuests` sends, so the two answers can be used together.
    return dailyquests_manager.Call("has_additional_quests", questType, ClientTimeToUnixTime()).IsPositive();
}

TimeSpan DailyQuestsFunctions::GetTimeUntilMoreQuests(std::string_view questType) const
{
    const Answer wait = dailyquests_manager.Call("get_time_until_more_quests", questType, ClientTimeToUnixTime());
    // This answer is already a duration, and it can be below zero once the moment has passed. A
    // wait of -30 seconds becomes zero, and one of 90 stays 90.
    return std::max(wait.GetSeconds(), TimeSpan());
}

bool DailyQuestsFunctions::IsFirstTimeQuestAvailable() const
{
    return dailyquests_manager.Call("is_first_time_quest_available").IsPositive();
}

std::vector<QuestData> DailyQuestsFunctions::GetAvailableFirstDayQuests() const
{
    return dailyquests_manager.Call("get_active_first_day_quests").GetList<QuestData>();
}

int DailyQuestsFunctions::GetAvailableFirstDayQuestRewardCount() const
{
    return dailyquests_manager.Call("get_available_first_day_rewards_count").GetInt();
}

bool DailyQuestsFunctions::GetFirstDayQuestsComplete() const
{
    // Read as a boolean, unlike the other yes-or-no questions here, which take a positive answer
    // as yes.
    return dailyquests_manager.Call("get_first_day_quests_complete").GetBool();
}

bool DailyQuestsFunctions::IsDailyQuestAvailable() const
{
    return dailyquests_manager.Call("is_daily_quest_available").IsPositive();
}

std::vector<QuestData> DailyQuestsFunctions::GetAvailableQuests() const
{
    // Despite the general name, this asks for the daily set only. The first-day, weekly and season
    // pass sets have their own methods.
    return dailyquests_manager.Call("get_active_daily_quests").GetList<QuestData>();
}

int DailyQuestsFunctions::GetAvailableDailyQuestRewardCount() const
{
    return dailyquests_manager.Call("get_available_daily_rewards_count").GetInt();
}

int DailyQuestsFunctions::GetDailyQuestRewardXP(std::string_view quest_id) const
{
    // Asks about a daily quest; the id of a weekly one belongs with `GetWeeklyQuestRewardXP`,
    // which makes a different call.
    return dailyquests_manager.Call("get_daily_quest_xp", quest_id).GetInt();
}

std::optional<ProgressData> DailyQuestsFunctions::GetDailyProgress() const
{
    // The result is empty when the answer holds no record, so test it before reading the progress.
    return dailyquests_manager.Call("get_daily_quest_progress").GetRecord<ProgressData>();
}

bool DailyQuestsFunctions::IsWeeklyQuestAvailable() const
{
    return dailyquests_manager.Call("is_weekly_quest_available").IsPositive();
}

std::vector<QuestData> DailyQuestsFunctions::GetAvailableWeeklyQuests() const
{
    return dailyquests_manager.Call("get_active_weekly_quests").GetList<QuestData>();
}

int DailyQuestsFunctions::GetAvailableWeeklyQuestRewardCount() const
{
    return dailyquests_manager.Call("get_available_weekly_rewards_count").GetInt();
}

int DailyQuestsFunctions::GetWeeklyQuestRewardXP(std::string_view quest_id) const
{
    return dailyquests_manager.Call("get_weekly_quest_xp", quest_id).GetInt();
}

std::optional<ProgressData> DailyQuestsFunctions::GetWeeklyProgress() const
{
    return dailyquests_manager.Call("get_weekly_quest_progress").GetRecord<ProgressData>();
}

std::vector<QuestData> DailyQuestsFunctions::GetAvailableSeasonPassDayQuests() const
{
    return dailyquests_manager.Call("get_active_season_pass_day_quests").GetList<QuestData>();
}

std::vector<QuestData> DailyQuestsFunctions::GetAvailableSeasonPassWeekQuests() const
{
    return dailyquests_manager.Call("get_active_season_pass_week_quests").GetList<QuestData>();
}

std::vector<QuestData> DailyQuestsFunctions::GetAvailableSeasonPassQuests() const
{
    // This is the set for the whole season, not the three season pass sets together. Its rewards
    // are counted by `GetAvailableSeasonPassSeasonQuestRewardCount`.
    return dailyquests_manager.Call("get_active_season_pass_quests").GetList<QuestData>();
}

int DailyQuestsFunctions::GetAvailableSeasonPassDayQuestRewardCount() const
{
    return dailyquests_manager.Call("get_available_season_daily_rewards_count").GetInt();
}

int DailyQuestsFunctions::GetAvailableSeasonPassWeekQuestRewardCount() const
{
    return dailyquests_manager.Call("get_available_season_weekly_rewards_count").GetInt();
}

int DailyQuestsFunctions::GetAvailableSeasonPassSeasonQuestRewardCount() const
{
    return dailyquests_manager.Call("get_available_season_rewards_count").GetInt();
}

int DailyQuestsFunctions::GetAvailableSeasonPassQuestRewardTotal() const
{
    // Makes three calls to the manager, one for each season pass set. With 2 rewards for the day,
    // 1 for the week and 0 for the season the total is 3. Rewards of the ordinary daily and weekly
    // sets are counted by other methods and are not asked for here.
    return GetAvailableSeasonPassDayQuestRewardCount() + GetAvailableSeasonPassWeekQuestRewardCount() +
           GetAvailableSeasonPassSeasonQuestRewardCount();
}

} // namespace GameServer
