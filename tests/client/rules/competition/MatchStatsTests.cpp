#include "client/rules/competition/MatchStats.h"
#include "engine/data/JsonMapping.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;

using enum BatterStatKey;

TEST(MatchStats, RowsAppearWithTheirFirstCountAndAddUp)
{
    MatchStats side = MatchStats::Create();
    side.AddNewBatterStat("");
    side.AddNewBatterStat("bench");
    side.IncrementBatterStats("star", AtBatCount, 4);
    side.IncrementBatterStats("star", SinglesCount, 1);
    side.IncrementBatterStats("star", HomerunsCount, 1);
    side.IncrementBatterStats("rookie", SinglesCount, 2);
    side.AddNewBatterStat("star");

    EXPECT_THAT(side.battersStats.Keys(), ElementsAre("bench", "star", "rookie"));
    EXPECT_EQ(side.GetBatterStats("star").BattingAverage(), 0.5f);
    EXPECT_EQ(side.GetBatterStats("bench").BattingAverage(), 0);
    EXPECT_EQ(side.GetBattersStatSum(SinglesCount), 3);
    EXPECT_EQ(side.Hits(), 4);
}

TEST(MatchStats, APitchersRatesNeedADecisionAndAWholeRow)
{
    const MatchStats::PitcherStats ace("ace", {3, 1, 0, 0, 0, 0, 10});
    EXPECT_EQ(ace.WinPct(), 0.75f);
    EXPECT_EQ(ace.RunsPerGame(), 2.5f);
    EXPECT_EQ(MatchStats::PitcherStats("new").WinPct(), 0);
    EXPECT_THROW(MatchStats::PitcherStats("short", {3, 1}).RunsPerGame(), LookupError);
}

TEST(MatchStats, IsWrittenWithItsTotalsAndResetForTheNextMatch)
{
    MatchStats::Reload();
    MatchStats side{.score = 5, .extraTurns = 1, .pointsPerTurn = {1, 4, 0}};
    side.IncrementPitcherStat(PitcherStatKey::PitchCount, 9);
    side.IncrementBatterStats("star", DoublesCount, 1);
    EXPECT_EQ(WriteJson(side, Dialect::Plain), Json::Parse(R"({
        "score": 5, "extraTurns": 1, "pointsPerTurn": [1, 4, 0], "highestHitStreak": 0,
        "pitcherStats": {"cardId": "", "stats": [0, 0, 9, 0, 0, 0, 0]},
        "battersStats": {"star": {"cardId": "star", "stats": [0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0]}},
        "turnTotalPoints": 5, "highestTurnScore": 4, "Hits": 1,
        "_batterStatKeyStrings": null, "_pitcherStatKeyStrings": null})"));

    side.Reset();
    EXPECT_EQ(side.score + side.Hits() + side.GetHighestTurnScore() + side.pitcherStats.PitchCount(), 0);
    EXPECT_EQ(side.extraTurns, 1);
}

} // namespace
} // namespace GameServer
