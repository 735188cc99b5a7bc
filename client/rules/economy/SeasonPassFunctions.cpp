/*
 * Answers questions about the season pass by calling two backend objects by function name, the
 * manager and the core, and turning each answer into a plain value or record. Nothing is cached,
 * so each getter asks anew. GetSeasonPassUpdateInfo does the most work here: it takes one answer
 * from the daily quests manager and turns its mix of dates and durations into spans. Times go out
 * as Unix seconds, taken either from the caller or from the client's clock.
 */
#include "client/rules/economy/SeasonPassFunctions.h"

#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/util/Debug.h"
#include "engine/base/Rounding.h"

namespace GameServer {

using Registry::seasonpass_core;
using Registry::seasonpass_manager;
using ServerTime::ClientTimeToUnixTime;

// Judged for the moment the caller passes, not for the client's clock.
bool SeasonPassFunctions::IsEnabled(DateTime currentTime) const
{
    return seasonpass_manager.Call("is_enabled", currentTime.UnixSeconds()).IsPositive();
}

bool SeasonPassFunctions::IsUpdateRequired(DateTime currentTime) const
{
    return seasonpass_manager.Call("is_update_required", currentTime.UnixSeconds()).IsPositive();
}

int SeasonPassFunctions::GetMatchesRequiredForSeasonPassScreen() const
{
    return seasonpass_manager.Call("get_matches_required").GetInt();
}

bool SeasonPassFunctions::GetShown() const
{
    return seasonpass_manager.Call("get_shown").GetBool();
}

// The manager gives the end time, and GetTimeLeft makes a span of it.
TimeSpan SeasonPassFunctions::GetTimeRemaining() const
{
    return seasonpass_manager.Call("get_end_time").GetTimeLeft();
}

// Gathers the time left for the season and for the daily, weekly and general quest sets, along
// with whether each set has more quests to come.
SeasonPassFunctions::UpdateInfo SeasonPassFunctions::GetSeasonPassUpdateInfo() const
{
    // Read once and used for both the call and the subtractions, so that all the spans refer to
    // the same moment.
    const double now = ClientTimeToUnixTime();
    const JSONNode timers = Registry::dailyquests_manager.Call("get_seasonpass_update_info", now).GetJSONNode();
    // The lookups below go by key and need an object to search.
    Util::Debug::Assert(timers.IsObject(), "The answer to 'get_seasonpass_update_info' is no object.");

    // A moment already past gives 0: an end of 900 at a time of 1000 would be -100 seconds and is
    // raised to 0.
    const auto span = [](double seconds) { return TimeSpan::FromSeconds(std::max(seconds, 0.0)); };
    const auto hasMore = [&](std::string_view set) { return timers.Get(set, "has_additional_quests").GetBool(); };
    // While more quests are to come, "end_time" is no date but the seconds until then.
    const auto timeLeft = [&](std::string_view set) {
        // At a time of 1000, an end_time of 1600 with no more quests leaves 1600 - 1000 = 600
        // seconds. With more to come, an end_time of 600 is already the wait, so 0 is taken off
        // and 600 remains.
        return span(timers.Get(set, "end_time").GetDouble() - (hasMore(set) ? 0 : now));
    };
    // The season's own end is treated as a date in every case, so the current time is always taken
    // off.
    return {.TimeRemaining = span(timers["timeRemaining"].GetDouble() - now),
            .DayTimeRemaining = timeLeft("daily"),
            .DayHasAdditionalQuests = hasMore("daily"),
            .WeekTimeRemaining = timeLeft("weekly"),
            .WeekHasAdditionalQuests = hasMore("weekly"),
            .QuestTimeRemaining = timeLeft("quests"),
            .QuestHasAdditionalQuests = hasMore("quests")};
}

std::string SeasonPassFunctions::GetTheme() const
{
    return seasonpass_manager.Call("get_theme").GetString();
}

std::string SeasonPassFunctions::GetActiveVisualKey() const
{
    return seasonpass_manager.Call("get_active_visual_key", ClientTimeToUnixTime()).GetString();
}

// Moves the timestamp by the time travel offset before asking, so that it is judged on the same
// shifted clock. The caller must pass a timestamp without that offset, or it counts twice.
std::string SeasonPassFunctions::GetSeasonForTimestamp(int64_t timestamp) const
{
    // Fractions are cut toward zero to keep whole seconds: 90.7 becomes 90 and -90.7 becomes -90.
    const auto offset = RoundTowardZero<int64_t>(ServerTime::GetTimeTravelOffset().TotalSeconds());
    return seasonpass_core.Call("get_season_for_timestamp", timestamp + offset).GetString();
}

// Reads a named value from the core, with 0 passed along as the fallback.
int64_t SeasonPassFunctions::GetSeasonStartingDivision() const
{
    return seasonpass_core.Call("get", "StartingDivision", 0).GetLong();
}

bool SeasonPassFunctions::CanGrantTickets() const
{
    return seasonpass_manager.Call("can_grant_tickets").IsPositive();
}

int64_t SeasonPassFunctions::GetStartingTickets() const
{
    return seasonpass_manager.Call("get_starting_tickets").GetLong();
}

std::optional<SeasonPassFunctions::ProgressData> SeasonPassFunctions::GetProgress() const
{
    return seasonpass_manager.Call("get_progress").GetRecord<ProgressData>();
}

// The index goes to the manager unchecked, and the requirements come back as an optional record.
std::optional<SeasonPassFunctions::IndexProgressData>
SeasonPassFunctions::GetProgressRequirementsForIndex(int index) const
{
    return seasonpass_manager.Call("get_progress_requirements_for_index", index).GetRecord<IndexProgressData>();
}

bool SeasonPassFunctions::HasCompletedAllProgress() const
{
    return seasonpass_manager.Call("has_completed_all_progress").IsPositive();
}

int SeasonPassFunctions::GetAvailableRewardsCount() const
{
    return seasonpass_manager.Call("get_available_rewards_count").GetInt();
}

// The price can span several currencies, so it comes back as a dictionary and not as one number.
CurrencyDict SeasonPassFunctions::GetCostToSkipTier() const
{
    return seasonpass_manager.Call("get_skip_tier_cost").GetCurrency();
}

bool SeasonPassFunctions::HasPurchasedSeasonPass() const
{
    return seasonpass_manager.Call("has_purchased_season_pass").IsPositive();
}

// Passes the caller's moment along, whereas HasPurchasedSeasonPass asks without any time.
bool SeasonPassFunctions::HasActiveSeasonPass(DateTime currentTime) const
{
    return seasonpass_manager.Call("has_active_season_pass", currentTime.UnixSeconds()).IsPositive();
}

std::string SeasonPassFunctions::GetSpecialOffer() const
{
    return seasonpass_manager.Call("get_special_offer").GetString();
}

bool SeasonPassFunctions::CanShowNewPlayerSeasonPass() const
{
    return seasonpass_manager.Call("can_show_new_player_season_pass").GetBool();
}

int64_t SeasonPassFunctions::GetNewPlayerPassTicketRewardAmount() const
{
    return seasonpass_manager.Call("get_new_player_pass_ticket_reward_amount").GetLong();
}

double SeasonPassFunctions::GetCrateOpenTimeScale() const
{
    return seasonpass_manager.Call("get_crate_open_time_scale").GetDouble();
}

// This and the other salary cap switches ask the core, not the manager.
bool SeasonPassFunctions::CanAdvertiseSalaryCap() const
{
    return seasonpass_core.Call("can_advertise_salary_cap").GetBool();
}

bool SeasonPassFunctions::GetShowSalaryCapIncrease() const
{
    return seasonpass_core.Call("get_show_salary_cap_increase").GetBool();
}

bool SeasonPassFunctions::GetShowSalaryCapTemporary() const
{
    return seasonpass_core.Call("get_show_salary_cap_temporary").GetBool();
}

// Has no function of its own in the core: it is read by name through "get", with false as the
// fallback.
bool SeasonPassFunctions::ShowRosterSalaryCapDrop() const
{
    return seasonpass_core.Call("get", "ShowRosterSalaryCapDrop", false).GetBool();
}

} // namespace GameServer
