/*
 * Brings a player's quest sets into a known state, questions DailyQuestsFunctions about them and
 * then lets their time run out. Commands sent through player.Do change the state, while the one
 * quests object taken at the start is asked again later and sees those changes. Order matters: the
 * sets are updated, completed, partly claimed and given points before the questions are put, and
 * the day is skipped last because it makes the earlier answers stale.
 */
#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/DailyQuestsFunctions.h"
#include "tests/support/FakeAnswers.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

// Of the 3 daily quests 2 get claimed, which leaves 1 reward, and of the 3 season pass day quests
// 1 gets claimed, which leaves 2.
TEST(Quests, AreCountedAndTimedSetBySet)
{
    RichPlayer player;
    const DailyQuestsFunctions quests = player.api.DailyQuests();
    player.Do("AttemptUpdateQuests");
    for (const char* set : {"ActiveDailyQuests", "ActiveWeeklyQuests", "SeasonPassDailyQuests",
                            "SeasonPassWeeklyQuests", "SeasonPassQuests"})
        player.Do("DEBUG_CompleteQuests", set);
    // Both are copies and keep the state from before the claims, so the Claimed checks further
    // down fetch their lists again.
    const QuestData daily = quests.GetAvailableQuests().at(0);
    const QuestData weekly = quests.GetAvailableWeeklyQuests().at(0);
    EXPECT_TRUE(daily.IsReady());
    // These leave the sets different counts, so that none can be taken for another.
    player.Do("GrantDailyQuestReward", daily.Id);
    player.Do("GrantDailyQuestReward", quests.GetAvailableQuests().at(1).Id);
    player.Do("GrantSeasonPassDayQuestReward", quests.GetAvailableSeasonPassDayQuests().at(0).Id);
    // The two strings are parallel lists: DailyQuestPoint gets 7 and WeeklyQuestPoint 9, which
    // come back as the Current values of the daily and weekly progress.
    player.Do("Debug_GrantCurrency", "DailyQuestPoint WeeklyQuestPoint", "7 9");
    EXPECT_TRUE(quests.GetAvailableSeasonPassDayQuests().at(0).Claimed);
    EXPECT_FALSE(quests.GetAvailableSeasonPassWeekQuests().at(0).Claimed);
    const std::string goal = quests.GetAvailableFirstDayQuests().back().Key;

    // The totals follow from the sets. The 8 available rewards are 2 first day, 1 daily and 5
    // weekly ones; the season pass has its own total of 2 + 3 + 5 = 10. The six lists hold 24
    // quests, and 21 are active after the 3 claims.
    const std::vector questions{
        ASK(quests.IsUpdateRequired(ServerTime::UtcNow()), "false"),
        ASK(quests.GetMatchesRequiredForDailyQuestScreen(), "0"),
        ASK(quests.GetActiveQuestCount(), "21", "0"),
        ASK(quests.GetAvailableRewardsCount(), "8", "0"),
        ASK(quests.IsTrackingStat(goal), "true", "false"),
        ASK(quests.IsTrackingStat("Hats"), "false"),
        ASK(quests.GetQuestProgress(daily.Id) == std::pair(0, 0), "true"),
        ASK(quests.HasAdditionalQuests("SeasonPassDailyQuests"), "true", "false"),
        ASK(quests.GetTimeUntilMoreQuests("SeasonPassDailyQuests").TotalHours(), "12.0", "0.0"),

        ASK(quests.IsFirstTimeQuestAvailable(), "true", "false"),
        ASK(quests.GetAvailableFirstDayQuests().size(), "5", "0"),
        ASK(quests.GetAvailableFirstDayQuestRewardCount(), "2", "0"),
        ASK(quests.GetFirstDayTimeRemaining().TotalHours(), "72.0", "0.0"),
        ASK(quests.GetFirstDayQuestsComplete(), "false"),

        ASK(quests.IsDailyQuestAvailable(), "true", "false"),
        ASK(quests.GetAvailableQuests().size(), "3", "0"),
        ASK(quests.GetAvailableDailyQuestRewardCount(), "1", "0"),
        ASK(quests.GetDailyTimeRemaining().TotalHours(), "12.0", "0.0"),
        ASK(quests.GetDailyQuestRewardXP(daily.Id), "10", "0"),
        ASK(quests.GetDailyProgress().value_or(ProgressData()).Current, "7", "0"),

        ASK(quests.IsWeeklyQuestAvailable(), "true", "false"),
        ASK(quests.GetAvailableWeeklyQuests().size(), "5", "0"),
        ASK(quests.GetAvailableWeeklyQuestRewardCount(), "5", "0"),
        ASK(quests.GetWeeklyTimeRemaining().TotalHours(), "156.0", "0.0"),
        ASK(quests.GetWeeklyQuestRewardXP(weekly.Id), "30", "0"),
        ASK(quests.GetWeeklyProgress().value_or(ProgressData()).Current, "9", "0"),
        ASK(quests.GetWeeklyProgress().value_or(ProgressData()).Target, "100", "0"),

        ASK(quests.GetAvailableSeasonPassDayQuests().size(), "3", "0"),
        ASK(quests.GetAvailableSeasonPassWeekQuests().size(), "3", "0"),
        ASK(quests.GetAvailableSeasonPassQuests().size(), "5", "0"),
        ASK(quests.GetAvailableSeasonPassDayQuestRewardCount(), "2", "0"),
        ASK(quests.GetAvailableSeasonPassWeekQuestRewardCount(), "3", "0"),
        ASK(quests.GetAvailableSeasonPassSeasonQuestRewardCount(), "5", "0"),
        ASK(quests.GetAvailableSeasonPassQuestRewardTotal(), "10", "0"),
        ASK(quests.GetSeasonPassDayTimeRemaining().TotalHours(), "12.0", "0.0"),
        ASK(quests.GetSeasonPassWeekTimeRemaining().TotalHours(), "60.0", "0.0"),
        ASK(quests.GetSeasonPassTimeRemaining().TotalHours(), "444.0", "0.0"),
    };
    ExpectAnswers(player, questions);

    // Twelve hours were left, so a full day puts the daily end twelve hours into the past. The
    // remaining time stops at zero instead of turning negative.
    player.Wait(TimeSpan::FromDays(1));
    EXPECT_TRUE(quests.IsUpdateRequired(ServerTime::UtcNow()));
    EXPECT_EQ(quests.GetDailyTimeRemaining(), TimeSpan());
    // GetTimeUntilMoreQuests has the same floor: a negative answer comes out as an empty TimeSpan.
    FakeAnswer("get_time_until_more_quests", "-5");
    EXPECT_EQ(quests.GetTimeUntilMoreQuests("SeasonPassQuests"), TimeSpan());
}

} // namespace
} // namespace GameServer
