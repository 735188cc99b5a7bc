#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/bot/BotData.h"
#include "client/match/engine/phases/DisconnectVerdict.h"
#include "client/match/engine/phases/NetDeterministicRandomSources.h"
#include "tests/support/RulesStage.h"
#include "tests/support/SessionStage.h"

#include <gmock/gmock.h>

using namespace testing;
using enum ScoreTypes;

namespace {

TEST(NetDeterministicRandomSources, EachSourceIsTheForkOfItsPlace)
{
    vtRandom seeds(-42);
    std::vector<double> firstDraws;
    for (int fork = 0; fork < 17; ++fork) {
        const int64_t low = seeds.Next();
        firstDraws.push_back(vtRandom(low + seeds.Next() * (int64_t{1} << 32)).NextDouble());
    }
    NetDeterministicRandomSources sources(-42, NetDeterministicRandomSources::SyncHints::Pvp);
    EXPECT_EQ(sources.FieldingPosition.NextDouble(), firstDraws[0]);
    EXPECT_EQ(sources.DoorScoreType.NextDouble(), firstDraws[7]);
    EXPECT_EQ(sources.Equipment.NextDouble(), firstDraws[15]);
    EXPECT_EQ(sources.BonusPitchShuffle.NextDouble(), firstDraws[16]);
}

TEST(PreMatchData, IsOnlineOnlyForAFoundOpponentOfAPlayerWithTrophies)
{
    SessionStage stage;
    PreMatchData record;
    record.isVersusMatch = true;
    EXPECT_FALSE(record.IsOnlinePvp());
    RulesStage::WinMatch();
    EXPECT_TRUE(record.IsOnlinePvp());
    record.AssertOnlinePvpMatchmakingFail();
    EXPECT_FALSE(record.IsOnlinePvp());

    record.AssertDebugOnlinePvpMatch();
    record.opsEventId = "spring";
    record.players[0] = {.pitcher = "P", .battingOrder = {"A", "B"}};
    EXPECT_EQ(record.GetDeckString(0), "P A B");
    EXPECT_TRUE(record.Reset().IsOnlinePvp());
    EXPECT_EQ(record.opsEventId, "spring");
    EXPECT_EQ(record.players[0].name, "you");
}

TEST(PostMatchData, CountsItsHitsForTheBackend)
{
    PostMatchData record;
    record.AddHit(HOME_RUN, 1, 0);
    record.AddHit(HOME_RUN, 2, 5);
    record.AddHit(DOUBLE_OUT, 0, 0);
    record.AddMiss();
    record.playersMatchStats[1].score = 3;
    record.forfeitedByPlayerIndex = 1;

    std::map<std::string, int64_t> counted;
    for (const auto& [name, count] : record.PostMatchStats())
        if (count != 0)
            counted[name] = count;
    EXPECT_THAT(counted,
                UnorderedElementsAre(Pair("OpponentForfeits", 1), Pair("Wins", 1), Pair("Score", 3),
                                     Pair("BonusScore", 5), Pair("FinalScore", 8), Pair("Hits", 2), Pair("Swings", 4),
                                     Pair("Misses", 2), Pair("HomeRuns", 2), Pair("SingleHomeRuns", 1),
                                     Pair("DoubleHomeRuns", 1), Pair("DoubleOuts", 1), Pair("Strikes", 1)));
    EXPECT_TRUE(record.Reset().tie());
}

TEST(DisconnectVerdict, BlamesWhoeverIsKnownToHaveGone)
{
    constexpr std::nullopt_t kNone = std::nullopt;
    const struct {
        DisconnectFacts facts;
        std::optional<uint16_t> loser;
        const char* resultType;
    } cases[] = {
        {{true, true, true, "us", "us"}, 0, "close_game"},
        {{false, false, true, kNone, "us"}, 0, "vireow_disconnected"},
        {{false, true, true, kNone, "us"}, 1, "unknown"},
        {{false, true, false, kNone, "us"}, 0, "not_connected"},
        {{false, false, false, "draw", "us"}, kNone, "network_disconnect"},
        {{false, false, false, "us", "us"}, 1, "opponent_disconnect"},
        {{false, true, true, "them", "us"}, 0, "network_disconnect"},
    };
    for (const auto& [facts, loser, resultType] : cases)
        EXPECT_THAT(DisconnectVerdict::On(facts), FieldsAre(loser, resultType, _));
}

TEST(DoorRatingData, WeighsADoorItsNeighboursAndWhoStandsBeforeIt)
{
    std::vector<DoorRatingData::RatedDoor> doors;
    for (float x = -3; const ScoreTypes type : {OUT, SINGLE, OUT, HOME_RUN, OUT, OUT, DOUBLE})
        doors.push_back({type, {x++, 0, 5}});
    const DoorRatingData rating;
    EXPECT_THAT(rating.RetrieveDoorRatings(doors, {}, {}), ElementsAre(15, 30, 10, 60, -5, -5, 60));
    EXPECT_THAT(rating.RetrieveDoorRatings(doors, {{0, 0, 2}}, {}), ElementsAre(15, 30, 10, 30, -5, -5, 60));
}

TEST(BotData, APitchChangesWhichSwingsAreDrawn)
{
    Stage stage;
    BotData bot;
    bot.botSwingChances = {
        {BotSwingTypes::PERFECT_HIT, 50}, {BotSwingTypes::LATE_SWING, 1}, {BotSwingTypes::NO_SWING, 99}};
    EXPECT_EQ(bot.GetRandomSwingType({{"PERFECT_HIT", -0.5f}, {"LATE_SWING", 0.0f}}, 100), BotSwingTypes::LATE_SWING);
    EXPECT_EQ(bot.GetRandomSwingType({}, 100), BotSwingTypes::RANDOM_SWING);
}

} // namespace
