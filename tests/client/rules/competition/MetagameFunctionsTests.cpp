#include "client/rules/competition/MatchStats.h"
#include "client/rules/competition/MetagameFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/MatchCommands.h"
#include "client/rules/core/tuning/BatsTuningData.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;

// The stage begins half a day into a race of five days.
struct Races : Test, RulesStage {
    static constexpr const char* kRace = "big_swing_race";
    const MetagameFunctions races{tuning};
};

TEST_F(Races, ARaceOpensWithGamesPlayedAndCountsHomeRunsByStrength)
{
    EXPECT_EQ(races.GetActiveMetagame(), "");
    EXPECT_FALSE(races.GetTierChallengeProgress("unknown"));
    PlayUntilAllIsOpen();
    EXPECT_TRUE(races.IsMetagameActive(kRace));
    EXPECT_FALSE(races.IsMetagameActive(" "));
    EXPECT_EQ(races.GetActiveStartTime(), ServerTime::UtcNow() - TimeSpan::FromDays(0.5));
    EXPECT_EQ(races.GetActiveEndTime(), races.GetActiveStartTime() + races.GetActiveDuration());
    EXPECT_EQ(races.GetActiveTimeRemaining(), TimeSpan::FromDays(4.5));

    const int wins = races.GetTierChallengeProgress(kRace).value().Wins;
    CommandApi::EndMatch end{.userMatchStats = {.score = 10},
                             .postMatchData = R"({"DoubleHomeRuns": 1, "TripleHomeRuns": 1})"};
    end.userMatchStats.IncrementBatterStats("Catcher0", BatterStatKey::HomerunsCount, 4);
    end.userMatchStats.IncrementBatterStats("Catcher0", BatterStatKey::GrandSlams, 1);
    end.userMatchStats.IncrementBatterStats("Catcher0", BatterStatKey::RBI, 10);
    Do("Debug_StartMatch", 1, "", "");
    api.ExecuteCommand(end);

    const MetagameTierProgress progress = races.GetTierChallengeProgress(kRace).value();
    EXPECT_THAT((std::array{progress["Wins"], progress["HomeRuns"], progress["DoubleHomeRuns"]}),
                ElementsAre(wins + 1, 4, 3));
    EXPECT_THROW(progress["GrandSlams"], ArgumentError);
    EXPECT_GT(races.GetScore(kRace), 0);
}

TEST_F(Races, ThereIsOneToRunForAPlayerWhoHasTimeOnOneDayOfTheWeek)
{
    PlayUntilAllIsOpen();
    for (int day = 0; day < 7; ++day, Wait(TimeSpan::FromDays(1))) {
        int met = 0;
        for (int week = 0; week < 8; ++week, Wait(TimeSpan::FromDays(7)))
            met += !races.GetActiveMetagame().empty();
        EXPECT_EQ(met, 5) << "on day " << day;
    }
}

TEST_F(Races, TheNextRaceIsAnnouncedOnlyShortlyBeforeItsStart)
{
    const struct {
        bool repeats;
        double day;
        const char* next;
        double hoursLeft;
    } cases[] = {
        {true, 5.5, "", 0},  {true, 6.5, "B", 12}, {true, 7, "", 0},
        {true, 13, "A", 24}, {true, -14.5, "", 0}, {false, 13, "", 0},
    };
    for (const auto& [repeats, day, next, hoursLeft] : cases) {
        tuning->metagames->Settings->MinGP = 0;
        tuning->metagames->Schedule->Schedules.At("default") = {.Repeat = repeats,
                                                                .Start = ServerTime::UtcNow() - TimeSpan::FromDays(day),
                                                                .Duration = TimeSpan::FromDays(5),
                                                                .Interval = TimeSpan::FromDays(2),
                                                                .Preview = TimeSpan::FromDays(1),
                                                                .Order = {"A", "B"}};
        EXPECT_THAT(races.GetMetagamePreview(), Pair(next, TimeSpan::FromHours(hoursLeft))) << day;

        tuning->metagames->Settings->MinGP = 1'000'000;
        EXPECT_EQ(races.GetMetagamePreview().first, "") << "for a newcomer";
    }
}

TEST_F(Races, TheSeasonsBatIsPricedUnderItsOwnId)
{
    const std::string seasonBat = races.GetSeasonBat();
    const CurrencyDict cheap{{"Premium", 1}}, dear{{"Premium", 9}};
    tuning->metagames->Metagames.At(kRace).EventBatSecialPrices = {
        {seasonBat, dear}, {"maple_bat", dear}, {"season_bat", cheap}};
    EXPECT_THAT(races.GetBatPrices(kRace), ElementsAre(Pair(seasonBat, cheap), Pair("maple_bat", dear)));

    tuning->bats->SeasonBatSchedule->Schedules.At("default").Repeat = false;
    EXPECT_EQ(races.GetSeasonBat(), "");
}

} // namespace
} // namespace GameServer
