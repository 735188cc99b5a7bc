/*
 * Follows a daily reward offer from its start to its end, together with the crate queue that is
 * filled beside it. The offer and the crates are started by commands, and the rest is clock work:
 * the player waits up to the next reward, then past the end of the offer.
 */
#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/DailyRewardsFunctions.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

TEST(DailyRewards, PayEveryDayAndOpenTheQueueWhileTheyRun)
{
    RichPlayer player;
    const DailyRewardsFunctions daily = player.api.DailyRewards();
    const DateTime now = ServerTime::UtcNow();
    // Before the start there are offers to choose from but no active one; afterwards
    // HasDailyRewardOffers turns false although GetAllOffers still lists 3.
    EXPECT_TRUE(daily.HasDailyRewardOffers(now) && daily.CanOpenCrate());
    EXPECT_FALSE(daily.GetActiveOfferData(now) || daily.HasRewardAvailable());
    player.Do("DEBUG_StartDailyRewards", "daily_trainer");
    // Crate 3 is being opened and is not part of the queue, so the queue holds 2 and 0, and crate
    // 0 has the zero-based index 1.
    player.Do("StartMatchWinCrate", 3);
    player.Do("AddCrateToQueue", 2);
    player.Do("AddCrateToQueue", 0);

    // TotalReward is the purchase reward plus 29 daily ones: 200 + 29 * 50 = 1650 Premium and 29 *
    // 5 = 145 SeasonTicket.
    const std::vector questions{
        ASK(daily.IsUpdateRequired(now), "false"),
        ASK(daily.HasDailyRewardOffers(now), "false"),
        ASK(daily.GetAllOffers(now).size(), "3", "0"),
        ASK(daily.HasActiveDailyRewards(now), "true", "false"),
        ASK(daily.GetActiveOfferData(now),
            "{OfferId:daily_trainer,VisualKey:TrainerData,ValueBadge:OFFER_VALUE_BADGE,ValueBadgeNumber:2,DayIndex:0,"
            "TotalDays:30,PurchaseReward:{Premium:200},DailyReward:{Premium:50,SeasonTicket:5},TotalReward:{Premium:"
            "1650,SeasonTicket:145}}",
            "null"),
        ASK(daily.GetTimeRemaining().Days(), "29", "0"),
        ASK(daily.IsCrateQueueUpdateRequired(now), "false"),
        ASK(daily.CanOpenCrate(), "false"),
        ASK(daily.CanQueueCrate(1), "true", "false"),
        ASK(daily.GetCrateQueueIndex(0), "1", "0"),
        ASK(daily.GetCrateQueuedCratesCount(), "2", "0"),
    };
    ExpectAnswers(player, questions);

    const TimeSpan second = TimeSpan::FromSeconds(1);
    // Stopping one second short pins the exact moment at which the reward opens.
    player.Wait(daily.GetTimeUntilNextReward() - second);
    EXPECT_FALSE(daily.HasRewardAvailable());
    player.Wait(second);
    EXPECT_TRUE(daily.HasRewardAvailable());

    player.Wait(TimeSpan::FromDays(30));
    EXPECT_TRUE(daily.IsUpdateRequired(ServerTime::UtcNow()) && daily.IsCrateQueueUpdateRequired(ServerTime::UtcNow()));
    EXPECT_FALSE(daily.HasRewardAvailable());
    EXPECT_EQ(daily.GetTimeRemaining(), TimeSpan());
}

} // namespace
} // namespace GameServer
