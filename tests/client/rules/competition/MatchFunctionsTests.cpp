#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/core/commands/MatchCommands.h"
#include "client/rules/core/random/pyRandom.h"
#include "client/rules/core/tuning/EnergyTuningData.h"
#include "client/rules/core/tuning/MatchTuningData.h"
#include "client/rules/core/tuning/RankTuningData.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;

struct Matches : Test, RulesStage {
    const MatchFunctions match = api.Match();
};

TEST_F(Matches, FeesAndPrizesComeFromTheEnergyOrTheCoins)
{
    *tuning->energy = {.Enabled = true, .StadiumEntryRequirements = {1, 2}, .CoinRewards = {30, 70}};
    tuning->rank->EntryFee = {50, 100'000};
    const auto terms = [&] {
        return std::tuple(match.GetEntryFeeCurrencyType(), match.GetEntryFee(1), match.GetCoinsWinAmount(1),
                          match.CanAffordEntryFee(1));
    };
    EXPECT_THAT(terms(), FieldsAre("Energy", 2, 70, true));
    tuning->energy->Enabled = false;
    EXPECT_THAT(terms(), FieldsAre("Regular", 100'000, 200'000, false));
    EXPECT_THROW(match.GetEntryFee(2), LookupError);
}

TEST_F(Matches, TheLastTunedExtraInningRepeats)
{
    tuning->match->ExtraInningLoadedBases = {1, 2, 3};
    for (const auto& [inning, bases] : {std::pair{-1, 0}, {0, 0}, {1, 1}, {3, 3}, {5, 3}})
        EXPECT_EQ(match.GetNumLoadedBasesForExtraInning(inning), bases) << inning;
    tuning->match->ExtraInningHitWallScale.clear();
    EXPECT_EQ(match.GetHitWallScaleForExtraInning(1), 0);
}

TEST_F(Matches, TheIntroWallsFollowTheScore)
{
    auto& intro = *tuning->match->IntroWallDistribution;
    intro = {.Enabled = true, .MaxScoreDiff = 6, .MatchScoreBoostUp = 3, .BotsUseSameWallsWithScore = true};
    intro.WallDistributions.resize(3);
    const struct {
        int base, playersLead;
        bool isBot;
        int stepDown, index;
    } cases[] = {
        {2, 7, false, 3, 4},  {2, -7, false, 3, 0}, {2, -4, false, 3, 1}, {1, -9, false, 3, 0},
        {2, -7, false, 0, 2}, {2, -6, true, 3, 4},  {2, 6, true, 3, 2},   {3, 7, false, 3, 0},
    };
    for (const auto& [base, playersLead, isBot, stepDown, index] : cases) {
        intro.MatchScoreBoostDown = stepDown;
        EXPECT_EQ(match.GetIntroWallConfigIndex(base, playersLead, isBot), index) << base << " " << playersLead;
    }
    intro.BotsUseSameWallsWithScore = false;
    EXPECT_EQ(match.GetIntroWallConfigIndex(2, -6, true), 2);

    EXPECT_TRUE(match.UseIntroWallConfigs(2, 5, false));
    EXPECT_FALSE(match.UseIntroWallConfigs(2, 6, false));
    EXPECT_FALSE(match.UseIntroWallConfigs(3, 0, false));
    EXPECT_FALSE(match.UseIntroWallConfigs(2, 0, true));
}

TEST_F(Matches, IntroWallsAreDrawnByWeightAndMayBeMissing)
{
    const auto seeds = std::make_shared<pyRandom::Seeds>();
    pyRandom::Initialize(kTeamId, seeds);
    tuning->match->WallConfigs = {{1, 0}, {0, 1}, {1, 1}};
    tuning->match->IntroWallDistribution->WallDistributions = {{{0, {0}}, {5, {2, 1}}}, {{1, {}}}, {}};

    const MatchFunctions::WallLayouts expected{{1, 1}, {0, 1}};
    EXPECT_EQ(match.GetIntroWallConfigs(0, false), expected);
    EXPECT_TRUE(seeds->empty());
    EXPECT_EQ(match.GetIntroWallConfigs(0, true), expected);
    EXPECT_THAT(seeds->Keys(), ElementsAre("WallConfigs"));
    for (const int row : {1, 2, 3})
        EXPECT_FALSE(match.GetIntroWallConfigs(row, false)) << row;

    *tuning->match = {};
    EXPECT_FALSE(match.GetIntroWallConfigs(0, false) || match.UseIntroWallConfigs(0, 0, false));
    EXPECT_FALSE(match.ShouldUseWallConfigPool(0, 0));
    EXPECT_EQ(match.GetIntroWallConfigIndex(1, 0, false), 0);
}

TEST_F(Matches, APlayedMatchShowsInTheRecordsAndCareers)
{
    EXPECT_EQ(match.GetNextPvpMatchMode(), MatchFunctions::NextPvpMatchMode::Bot);
    Do("Debug_StartMatch", 1, "", "some_event");
    EXPECT_TRUE(match.HasMatchInProgress() && match.ShouldShowTrophies());
    EXPECT_EQ(match.GetMatchWorldIndex(), 1);
    EXPECT_EQ(match.GetCurrentMatchOpKey(), "some_event");
    EXPECT_EQ(match.GetCoinsWagerWinAmount(), match.GetCoinsWinAmount(1));

    CommandApi::EndMatch end{.userMatchStats = {.score = 7, .pointsPerTurn = {3, 4}},
                             .opponentMatchStats = {.score = 2, .pointsPerTurn = {1, 1}}};
    end.userMatchStats.pitcherStats.SetCardId("Pitcher0");
    end.userMatchStats.IncrementPitcherStat(PitcherStatKey::StrikeOuts, 5);
    end.userMatchStats.IncrementBatterStats("Catcher0", BatterStatKey::RBI, 3);
    end.userMatchStats.IncrementBatterStats("FirstBase0", BatterStatKey::RBI, 4);
    api.ExecuteCommand(end);

    EXPECT_FALSE(match.HasMatchInProgress());
    EXPECT_EQ(match.GetMatchRecord().RecordStr, "1-0");
    EXPECT_THAT((std::array{match.GamesPlayed(), match.AllMatchesPlayed(), match.GetCurrentWinStreak(),
                            match.GetLongestWinStreak()}),
                Each(1));
    EXPECT_THAT((std::array{match.GetMostPointsForInATurn(), match.GetMostPointsAgainstInATurn(),
                            match.GetMostPointsForInAMatch(), match.GetMostPointsAgainstInAMatch()}),
                ElementsAre(4, 1, 7, 2));
    EXPECT_THAT(match.GetBestScoreDifferential(), Pair(7, 2));
    EXPECT_THAT(match.GetWorstScoreDifferential(), Pair(0, 0));
    EXPECT_EQ(match.GetTotalCoinsWon(), match.GetCoinsWinAmount(1));
    EXPECT_THAT(match.GetTrophyWorldProgress(1), Pair(match.GetTrophyWinAmount(1), tuning->rank->MaxTrophies[1]));

    EXPECT_EQ(match.GetBatterStatRow("Catcher0").RBI(), 3);
    EXPECT_EQ(match.GetBattersStatRowSum().RBI(), 7);
    EXPECT_EQ(match.GetPitcherStatRow("Pitcher0").StrikeOuts(), 5);
    EXPECT_EQ(match.GetPitcherStatRow("Pitcher1").stats, std::vector(7, 0));
    EXPECT_EQ(match.GetCombinedPitcherStats(PitcherStatKey::StrikeOuts, CardRarities::BEGINNER), 5);
    EXPECT_EQ(match.GetCombinedPitcherStats(PitcherStatKey::StrikeOuts, CardRarities::ROOKIE), 0);
}

} // namespace
} // namespace GameServer
