/*
 * Takes a player through the first-time login rewards into the daily calendar and asks
 * LoginRewardsFunctions about both stages. Every claim is followed by a day of waiting and an
 * update, and the second group of questions depends on exactly that number of days having passed.
 */
#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/LoginRewardsFunctions.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

TEST(LoginRewards, GoFromTheNewPlayersWeekToTheDailyCalendar)
{
    RulesStage player;
    const LoginRewardsFunctions logins = player.api.LoginRewards();
    // A claim uses up the day's reward, and the next one opens after a day has passed and
    // AttemptUpdateRewards has run, so the steps must keep this order.
    const auto claimAndComeBack = [&](const char* command) {
        player.Do(command);
        EXPECT_FALSE(logins.HasRewardAvailable());
        player.Wait(TimeSpan::FromDays(1));
        EXPECT_TRUE(logins.IsUpdateRequired(ServerTime::UtcNow()));
        player.Do("AttemptUpdateRewards");
    };

    // Asked before any claim, while the daily calendar is still closed.
    const std::vector firstDay{
        ASK(logins.IsActive(), "true"),
        ASK(logins.IsUpdateRequired(ServerTime::UtcNow()), "false"),
        ASK(logins.GetAvailableRewardsCount(), "1", "0"),
        ASK(logins.HasRewardAvailable(), "true", "false"),
        ASK(logins.IsFirstTimeLoginAvailable(), "true", "false"),
        ASK(logins.GetFirstTimeLoginRewards().size(), "7", "0"),
        ASK(logins.GetAvailableFirstDayRewardsCount(), "1", "0"),
        ASK(logins.GetFirstDayTimeRemaining().Days(), "6", "0"),
        ASK(logins.IsDailyLoginAvailable(), "false"),
    };
    ExpectAnswers(player, firstDay);

    // Seven claims use up the first-time rewards, after which the daily calendar takes over.
    for (int day = 0; day < 7; ++day)
        claimAndComeBack("GrantFirstTimeActiveDailyReward");
    player.Do("GrantWeeklyReward", 0);
    claimAndComeBack("GrantActiveDailyReward");
    claimAndComeBack("GrantActiveDailyReward");
    // Indexes start at 0: after two daily claims, 0 and 1 are taken and 2 is open.
    EXPECT_TRUE(logins.GetDailyLoginRewards().at(1).Claimed && logins.GetDailyLoginRewards().at(2).IsAvailable);

    // Seven first-time days and two daily ones have passed, which makes this day ten.
    const std::vector tenthDay{
        ASK(logins.IsFirstTimeLoginAvailable(), "false"),
        ASK(logins.IsDailyLoginAvailable(), "true", "false"),
        ASK(logins.GetDailyLoginRewards().size(), "28", "0"),
        ASK(logins.GetAvailableDailyRewardsCount(), "1", "0"),
        ASK(logins.GetTimeToNextReward().Days(), "25", "0"),
        ASK(logins.GetDailyLoginDayIndex(), "2", "0"),
        ASK(logins.GetDailyLoginHighlightRewardIndex(), "6", "0"),
        ASK(logins.IsWeeklyLoginAvailable(), "true", "false"),
        ASK(logins.GetWeeklyLoginRewards().size(), "7", "0"),
        ASK(logins.GetAvailableWeeklyRewardsCount(), "1", "0"),
        ASK(logins.GetWeeklyRewardDayIndex(), "1", "0"),
    };
    ExpectAnswers(player, tenthDay);
}

} // namespace
} // namespace GameServer
