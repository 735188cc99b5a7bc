#include "tests/month/Regular.h"
#include "tests/support/Soak.h"

#include <gmock/gmock.h>

#include <iostream>

namespace {

constexpr long long kMonth = 30;
constexpr double kMostIdleMinutes = 3;

int FromEnvironment(const char* name, int otherwise)
{
    const char* number = std::getenv(name);
    return number ? std::atoi(number) : otherwise;
}

// Prints his diary. `tools/soak 100 month_tests` plays the whole month. DIAMOND_RALLY_MONTH=2 gives him other luck, and
// DIAMOND_RALLY_TIMING=60 an error of 60 ms at the bat.
TEST(MonthSoak, HasSomethingToDoEachDayAndSomethingLeftToReach)
{
    const int days = static_cast<int>(std::min(SoakCount(2), kMonth));
    Regular player(static_cast<float>(FromEnvironment("DIAMOND_RALLY_TIMING", 40)) / 1000,
                   FromEnvironment("DIAMOND_RALLY_MONTH", 1));
    Day before;
    std::set<std::string> met;
    for (int number = 1; number <= days; ++number) {
        Day day = player.PlayDay();
        day.number = number;
        std::cout << day.Describe(before) << std::endl;
        EXPECT_LT(day.minutesIdle, kMostIdleMinutes) << "on day " << number;
        EXPECT_GE(std::min({day.coins, day.gems, day.energy, day.trophies}), 0) << "on day " << number;
        EXPECT_GT(day.matches, before.matches) << "on day " << number;
        for (const auto& [event, score] : day.games)
            met.insert(event);
        before = day;
    }
    if (days == kMonth) {
        EXPECT_EQ(before.features.size(), 7);
        EXPECT_THAT(met, testing::IsSupersetOf({"pennant_race", "homerun_derby", "BossHunt", "EliminationTournament",
                                                "BatTournament", "SeasonTournament", "ClanBossHunt"}));
        EXPECT_LT(before.level, before.mostLevels);
    }
}

} // namespace
