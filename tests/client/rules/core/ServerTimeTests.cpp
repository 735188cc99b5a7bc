/*
 * Pins the server clock, its tolerance checks and its frozen scopes, then the period arithmetic of
 * SportsTime. The stage's clock stands still unless it is run, so exact times can be expected down
 * to one tick of 100 nanoseconds.
 */
#include "client/rules/core/ServerTime.h"
#include "client/spare/SportsTime.h"
#include "engine/core/Clock.h"
#include "tests/support/KitStage.h"

namespace GameServer {
namespace {

const TimeSpan kSecond = TimeSpan::FromSeconds(1);
const TimeSpan kDay = TimeSpan::FromDays(1);
const TimeSpan kTick = TimeSpan::FromTicks(1);

TEST(ServerTime, FollowsTheKitInWholeSecondsAndOnlyOneReadingIgnoresTimeTravel)
{
    KitStage stage;
    const DateTime start = Clock::UtcNow();
    // Of the 1.5 seconds that pass, one whole second counts.
    stage.Run(1.5);
    EXPECT_EQ(ServerTime::UtcNow(), start + kSecond);

    Plugin::CallQSDKFunction("Command_Debug_TimeTravelAdd", 86'400);
    EXPECT_EQ(ServerTime::UtcNow(), start + kSecond + kDay);
    EXPECT_EQ(ServerTime::ClientTimeToUnixTime(), start.UnixSeconds() + 86'401);
    // The day of time travel is missing from this reading, while the two above include it: 86,400
    // + 1 = 86,401.
    EXPECT_EQ(ServerTime::ServerEpochWithoutOffset(), start.WholeUnixSeconds() + 1);
    EXPECT_EQ(ServerTime::GetTimeTravelOffset(), kDay);
}

TEST(ServerTime, ValidationAllowsTheToleranceAndNotATickMore)
{
    KitStage stage;
    const DateTime now = ServerTime::UtcNow();
    EXPECT_NO_THROW(ServerTime::ValidateClientTime(now + kSecond * 5, 5, false));
    EXPECT_NO_THROW(ServerTime::ValidateClientTime(now - kSecond * 5, 5, true));
    // With false as the last argument a time in the past passes however late it is; with true the
    // tolerance applies to the past as well.
    EXPECT_NO_THROW(ServerTime::ValidateClientTime(now - kDay, 5, false));
    EXPECT_THROW(ServerTime::ValidateClientTime(now - kSecond * 5 - kTick, 5, true), ServerTimeValidationException);
    // Five seconds are 50,000,000 ticks, so the reported delta is one tick over.
    EXPECT_THAT([&] { ServerTime::ValidateClientTime(now + kSecond * 5 + kTick, 5, false); },
                testing::ThrowsMessage<ServerTimeValidationException>(
                    testing::EndsWith("utc: " + std::to_string(now.Ticks()) + " delta:50000001, tolerance:50000000")));
}

TEST(ServerTime, FrozenScopesNestAndLeaveTheClockAlone)
{
    KitStage stage;
    {
        const ServerTime::FreezeGun outer(ServerTime::epochTime);
        {
            // The inner scope hides the outer time and must give it back when it ends. UtcNow
            // ignores both.
            const ServerTime::FreezeGun inner(DateTime::Max());
            EXPECT_EQ(ServerTime::overrideTime(), DateTime::Max());
            EXPECT_EQ(ServerTime::UtcNow(), Clock::UtcNow());
        }
        EXPECT_EQ(ServerTime::overrideTime(), ServerTime::epochTime);
    }
    EXPECT_FALSE(ServerTime::useOverride());
    // Without a scope there is no time to return, so callers have to ask useOverride first.
    EXPECT_THROW(ServerTime::overrideTime(), LookupError);
}

TEST(SportsTime, CountsPeriodsTowardZero)
{
    using namespace SportsTime;
    const DateTime epoch = DateTime::Parse("2014-06-02T20:00:00Z");
    EXPECT_EQ(GetSportsDay(epoch + kDay - kTick), 0);
    EXPECT_EQ(GetSportsDay(epoch + kDay), 1);
    // Cutting toward zero makes day 0 reach to both sides of the epoch. Likewise, -10 days in
    // blocks of 4 are -2.5, which gives -2.
    EXPECT_EQ(GetSportsDay(epoch - kSecond), 0);
    EXPECT_EQ(GetSportsWeek(epoch + kDay * 10), 3);
    EXPECT_EQ(GetSportsDayBlocks(epoch - kDay * 10, 4), -2);
    EXPECT_EQ(GetTimeSpansSinceSportsEpoch(epoch - kDay * 5, kDay * 2), -2);
    EXPECT_THROW(GetSportsDayBlocks(epoch, 0), ArgumentError);
    EXPECT_THROW(GetTimeSpansSince(epoch, epoch, {}), ArgumentError);

    EXPECT_EQ(GetStartOfSpan(epoch, kDay, 2), epoch + kDay * 2);
    // Span 2 starts after two days and lasts one, so its end is three days away.
    EXPECT_EQ(GetTimeUntilEndOfSpan(epoch, kDay, 2), kDay * 3);
    // Both ends belong to the interval; a single tick beyond either is outside.
    EXPECT_TRUE(IsTimeBetween(epoch, epoch, kDay) && IsTimeBetween(epoch + kDay, epoch, kDay));
    EXPECT_FALSE(IsTimeBetween(epoch - kTick, epoch, kDay) || IsTimeBetween(epoch + kDay + kTick, epoch, kDay));

    const SportsTimeTicks ticks(epoch.Ticks());
    EXPECT_TRUE(epoch - kTick < ticks && ticks <= epoch);
}

} // namespace
} // namespace GameServer
