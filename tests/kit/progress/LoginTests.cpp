/*
 * Follows a player through the login calendars: one for new players, the daily one that takes over
 * after it, and a weekly one. ComeBackAfter moves the clock and lets the game update its rewards,
 * after which the tests claim a reward, check that a second claim gives nothing and look at the
 * next day.
 */
#include "tests/kit/progress/Progress.h"

namespace kit::test {
namespace {

using namespace testing;

constexpr std::string_view kLogins = "loginrewards_manager";

// Each prize has its own Fame amount, so the amount collected tells which calendar and day paid
// it.
const Options kShortCalendars{.tuning = R"({"kitrules": {"Calendars": {
    "NewPlayer": [{"Rewards": {"Currency": {"Fame": 1}}}, {"Rewards": {"Currency": {"Fame": 2}}}],
    "Daily": [{"Highlighted": true, "Rewards": {"Currency": {"Fame": 10}}}, {"Rewards": {"Currency": {"Fame": 20}}},
        {"Highlighted": true, "Rewards": {"Currency": {"Fame": 30}}}]}}})"_json};

void ComeBackAfter(Kit& kit, int64_t days)
{
    Travel(kit, days * kDay);
    // A new day must ask for an update, and the command must settle it; otherwise the claims that
    // follow would see the old day.
    EXPECT_EQ(kit.Ask(kLogins, "is_update_required", kit.Now()), 1);
    kit.Command("AttemptUpdateRewards");
    EXPECT_EQ(kit.Ask(kLogins, "is_update_required", kit.Now()), 0);
}

TEST(Logins, TheFirstWeekGivesOneRewardADayAndThenTheDailyCalendarBegins)
{
    Kit kit;
    json::value lastPrize;
    // The day advances at the end of each pass, so the checks after the loop run on the eighth
    // day.
    for (int day = 0; day < 7; ++day, ComeBackAfter(kit, 1)) {
        SCOPED_TRACE(day);
        EXPECT_EQ(kit.Ask(kLogins, "get_available_rewards_count", kit.Now()), 1);
        EXPECT_EQ(kit.Ask(kLogins, "get_first_time_end_time"), kStartTime + 6.5 * kDay);
        // The daily calendar gives nothing while the first one is still running.
        EXPECT_EQ(kit.Command("GrantActiveDailyReward"), kNoPendingReward);
        lastPrize = Collect(kit, kit.Command("GrantFirstTimeActiveDailyReward"));

        const json::array days = kit.Ask(kLogins, "get_active_first_time_daily_rewards").as_array();
        ASSERT_THAT(days, SizeIs(7));
        // After the claim on day 2, days 0 to 2 are claimed and only day 2 is available: a claimed
        // reward stays marked as available for its day.
        for (int index = 0; index < 7; ++index)
            EXPECT_THAT(days[index],
                        Includes({{"DayIndex", index}, {"Claimed", index <= day}, {"IsAvailable", index == day}}));
        // Neither an update nor a restart on the same day may renew the reward.
        kit.Command("AttemptUpdateRewards");
        kit.Relaunch();
        EXPECT_EQ(kit.Command("GrantFirstTimeActiveDailyReward"), kNoPendingReward);
        EXPECT_EQ(kit.Ask(kLogins, "get_available_rewards_count", kit.Now()), 0);
    }

    EXPECT_THAT(lastPrize, Includes(R"({"rewardId": "login_legend"})"_json));
    EXPECT_EQ(kit.Ask(kLogins, "get_active_first_time_daily_rewards"), json::array());
    EXPECT_THAT(kit.Ask(kLogins, "get_active_daily_rewards", kit.Now()).at(0),
                Includes(R"({"IsAvailable": true, "Claimed": false, "Rewards": {"CrateKey": ""}})"_json));
}

TEST(Logins, ACalendarWaitsForThePlayerAndStartsAgainWhenFinished)
{
    Kit kit(kShortCalendars);
    // Days away skip nothing: after three days the first prize is still 1, and after five more the
    // second is 2.
    ComeBackAfter(kit, 3);
    for (const int fame : {1, 2}) {
        EXPECT_EQ(Collect(kit, kit.Command("GrantFirstTimeActiveDailyReward")).at_pointer("/currency/Fame"), fame);
        ComeBackAfter(kit, 5);
    }

    // The highlight is the next highlighted day, counting the current one: from day 1 it is day 2.
    // The fourth row is the first day again, since the calendar has only three.
    constexpr struct {
        int index, highlight, fame;
    } kDays[] = {{0, 0, 10}, {1, 2, 20}, {2, 2, 30}, {0, 0, 10}};
    for (const auto& day : kDays) {
        EXPECT_EQ(kit.Ask(kLogins, "get_daily_login_reward_day_index"), day.index);
        EXPECT_EQ(kit.Ask(kLogins, "get_daily_login_highlight_reward_index", kit.Now()), day.highlight);
        EXPECT_EQ(Collect(kit, kit.Command("GrantActiveDailyReward")).at_pointer("/currency/Fame"), day.fame);
        EXPECT_EQ(kit.Command("GrantActiveDailyReward"), kNoPendingReward);
        ComeBackAfter(kit, 2);
    }
}

TEST(Logins, TheWeeklyCalendarGivesOnlyTodaysReward)
{
    Kit kit;
    // A new player stands on day 0, so tomorrow's reward is refused and today's can be collected
    // once.
    EXPECT_EQ(kit.Command("GrantWeeklyReward", 1), kNoPendingReward);
    Collect(kit, kit.Command("GrantWeeklyReward", 0));
    EXPECT_EQ(kit.Command("GrantWeeklyReward", 0), kNoPendingReward);
    ComeBackAfter(kit, 1);
    EXPECT_EQ(kit.Ask(kLogins, "get_weekly_reward_day_index"), 1);
    EXPECT_EQ(kit.Ask(kLogins, "get_available_weekly_rewards_count"), 1);
}

} // namespace
} // namespace kit::test
