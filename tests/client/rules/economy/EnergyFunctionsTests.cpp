/*
 * Checks the energy countdown against a moving clock, and the switches for energy and its video
 * against hand-made tuning. The first test drives a whole player through commands; the second
 * needs no player, because EnergyFunctions is built straight from a tuning pointer.
 */
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/tuning/EnergyTuningData.h"
#include "client/rules/economy/EnergyFunctions.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

TEST(Energy, CountsDownToTheNextPointAndNeverBelowZero)
{
    RichPlayer player;
    const EnergyFunctions energy(player.tuning);
    player.Do("DEBUG_GrantMaxEnergy");
    EXPECT_EQ(energy.EnergyRefillEndTime(), TimeSpan());

    player.Do("DEBUG_RemoveEnergy");
    // A point takes 300 seconds, so 210 seconds of waiting leave 90.
    player.Wait(TimeSpan::FromSeconds(210));
    // The update is due at this very moment, not just after it.
    const DateTime refill = ServerTime::UtcNow() + TimeSpan::FromSeconds(90);
    const std::vector questions{
        ASK(energy.GetMaxEnergyCount(), "26.0", "0.0"),
        ASK(energy.EnergyAllCount(), "0"),
        ASK(energy.EnergyRefillEndTime().TotalSeconds(), "90.0", "0.0"),
        ASK(energy.IsUpdateRequired(ServerTime::UtcNow()), "false"),
        ASK(energy.IsUpdateRequired(refill), "true", "false"),
        ASK(energy.EnergyConversionData(), "{cost:20,can_afford:1,count:20}", "{}"),
    };
    ExpectAnswers(player, questions);

    // Now 610 seconds have passed: two points are in, and the countdown rests at zero.
    player.Wait(TimeSpan::FromSeconds(400));
    EXPECT_EQ(energy.EnergyRefillEndTime(), TimeSpan());
    EXPECT_EQ(energy.EnergyAllCount(), 2);
}

TEST(Energy, HidesTheVideoOnlyWhileItIsOnWithoutOne)
{
    const auto tuning = std::make_shared<TuningData>(TuningData{.energy = kNew});
    const EnergyFunctions energy(tuning);
    EXPECT_TRUE(!energy.IsEnabled() && energy.ShouldShowVideo());
    // The tuning is shared with energy, so changes made after its construction take effect at
    // once.
    tuning->energy->Enabled = true;
    EXPECT_TRUE(energy.IsEnabled() && !energy.ShouldShowVideo());
    tuning->energy->WatchVideoEnabled = true;
    EXPECT_TRUE(energy.ShouldShowVideo());

    // Without any tuning energy counts as enabled, unlike with fresh tuning data.
    EXPECT_TRUE(EnergyFunctions(nullptr).IsEnabled());
}

} // namespace
} // namespace GameServer
