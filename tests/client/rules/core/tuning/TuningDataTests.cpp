#include "client/rules/core/ServerTime.h"
#include "client/rules/core/tuning/BatsTuningData.h"
#include "client/rules/core/tuning/BoostsTuningData.h"
#include "client/rules/core/tuning/BotsTuningData.h"
#include "client/rules/core/tuning/CrateTuningData.h"
#include "client/rules/core/tuning/ExperimentsData.h"
#include "client/rules/core/tuning/GameTuningData.h"
#include "client/rules/core/tuning/SpecialOfferTuningData.h"
#include "client/rules/core/tuning/TournamentTuningData.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/spare/TuningDeserializer.h"
#include "tests/support/KitStage.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;

template<class Document>
Document Read(std::string_view text)
{
    TuningDeserializer<Document> deserializer;
    deserializer.Call(text);
    return *deserializer.data;
}

TEST(TuningData, AnAbsentKeyGivesZeroAndANullKeepsTheDefault)
{
    const auto game = Read<GameTuningData>(R"({"Gameplay": {"Outs": null, "MaxPitches": 12}, "Debug": null})");
    EXPECT_EQ(game.Gameplay->Outs, 3);
    EXPECT_EQ(game.Gameplay->MaxPitches, 12);
    EXPECT_EQ(game.Gameplay->Strikes, 0);
    EXPECT_EQ(game.Debug->DebugBotData, "hard_bot_3");
    EXPECT_FALSE(game.GamePresentation);

    EXPECT_EQ(Read<BotsTuningData>("{}").EmoteCooldown, std::nullopt);
    EXPECT_TRUE(Read<CrateTuningData::CardPool>(R"({"RarityCount": [[1]]})").IsGuaranteed());
    EXPECT_FALSE(Read<CrateTuningData::CardPool>(R"({"Probabilities": []})").IsGuaranteed());
}

TEST(TuningData, UsingAMissingSectionIsAnErrorThatNamesIt)
{
    const auto game = Read<GameTuningData>("{}");
    EXPECT_THAT([&] { return game.Gameplay->Outs; }, ThrowsMessage<MissingReferenceError>(HasSubstr("GameplayData")));
}

TEST(TuningData, AFaultyDocumentIsNamedAndLeavesTheOldOne)
{
    TuningData tuning;
    tuning.ReadDocument("game", Json::Parse(R"({"Gameplay": {"Outs": 4}})"));

    const std::pair<const char*, const char*> faults[] = {
        {R"({"Gameplay": {"Outs": "many"}})", "game: Gameplay.Outs: "},
        {R"({"Gameplay": {"$type": "GameServer.BossHunt"}})", "game: Gameplay: 'GameServer.BossHunt' is no known kind"},
        {"null", "game: Expected an object"},
    };
    for (const auto& [text, message] : faults) {
        const Json document = Json::Parse(text);
        EXPECT_THAT([&] { tuning.ReadDocument("game", document); }, ThrowsMessage<FormatError>(StartsWith(message)));
        EXPECT_EQ(tuning.game->Gameplay->Outs, 4);
    }
    EXPECT_THROW(tuning.ReadDocument("iaps", Json::Object()), LookupError);
}

TEST(TuningData, ASpanGivenAsTextReadsTheSameInEveryCountry)
{
    const auto waitTime = [](const std::string& value) {
        return Read<CrateTuningData::CrateType>(R"({"WaitTime": )" + value + "}").WaitTime.TotalSeconds();
    };
    EXPECT_EQ(waitTime(R"("12.5")"), 12);
    EXPECT_EQ(waitTime(R"("00:01:30")"), 90);
    EXPECT_EQ(waitTime(R"("2")"), 2 * 86'400);
    EXPECT_THROW(waitTime(R"("12,5")"), FormatError);
}

TEST(BoostsTuning, AllowsOneUseAndTwoSecondsUnlessItSaysOtherwise)
{
    const auto silent = Read<BoostsTuningData>(R"({"Settings": {}})");
    EXPECT_EQ(silent.Settings->MaxUsesPerInning, 1);
    EXPECT_EQ(silent.Settings->BoostTurnWaitTime, 2);
    EXPECT_EQ(Read<BoostsTuningData>(R"({"Settings": {"MaxUsesPerInning": 0}})").Settings->MaxUsesPerInning, 0);
}

TEST(SpecialOfferTuning, AGroupAsksForTwentyGamesUnlessItSaysOtherwise)
{
    const auto offers = Read<SpecialOfferTuningData>(R"({"SpecialOffers": {"silent": {}, "zero": {"MinGP": 0}}})");
    EXPECT_EQ(offers.SpecialOffers.At("silent").MinGP, 20);
    EXPECT_EQ(offers.SpecialOffers.At("zero").MinGP, 0);
}

TEST(SpecialOfferTuning, OnlyTheTuningGivesTheHubTitle)
{
    using Offer = SpecialOfferTuningData::SpecialOffer;
    const Json offer = Json::Parse(R"({"Title": "Sale", "HubTitle": "Now!"})");
    EXPECT_EQ(ReadJson<Offer>(offer, Dialect::Rules).HubTitle, "Now!");
    EXPECT_EQ(ReadJson<Offer>(offer, Dialect::Node).HubTitle, "");
    EXPECT_EQ(ReadJson<Offer>(offer, Dialect::Node).Title, "Sale");
}

TEST(TournamentTuning, AnAnsweredScheduleWithoutAStartKeepsTheOldStart)
{
    TournamentTuningData::Schedule schedule;
    ReadJsonInto(Json::Parse(R"({"StartTime": "2024-03-01T00:00:00Z", "MaxGames": 9})"), schedule, Dialect::Node);
    ReadJsonInto(Json::Parse(R"({"StartTime": "", "Duration": 3600, "PlaceRewards": [[5, "gold"]]})"), schedule,
                 Dialect::Node);
    EXPECT_EQ(schedule.StartTime, DateTime::FromParts({2024, 3, 1}));
    EXPECT_EQ(schedule.Duration, TimeSpan::FromHours(1));
    EXPECT_EQ(schedule.MaxGames, 0);
    EXPECT_THAT(schedule.PlaceRewards, ElementsAre(Pair(5, "gold")));
}

TEST(ExperimentsData, LeavesOutFaultyEntriesAndConvertsOnce)
{
    Stage stage;
    auto data = Read<ExperimentsData>(R"({"experiments": {
        "walls": {"start_date": [2024, 3, 1, 12, 30], "end_date": [2024], "variants": {"b": 50, "x": "no", "a": 50}},
        "broken": {"start_date": "soon"}, "nothing": null, "bats": {"active": true}}})");
    EXPECT_THAT(data.Experiments().Keys(), ElementsAre("walls", "bats"));

    data.experiments.Clear();
    const Experiment& walls = data.Experiments().At("walls");
    EXPECT_EQ(walls.StartDate(), DateTime::FromParts({2024, 3, 1, 12, 30}));
    EXPECT_THROW(walls.EndDate(), LookupError);
    EXPECT_EQ(walls.Variants(), (vtDictionary<std::string, int>{{"b", 50}, {"a", 50}}));
}

TEST(BatsTuning, PutsTheScheduledBatInThePlaceOfTheSeasonBat)
{
    KitStage stage;
    auto bats = Read<BatsTuningData>(R"({"SeasonBatSchedule": {"ActiveSchedule": "daily",
        "Schedules": {"daily": {"Repeat": true, "Duration": 86400, "Order": ["feather", "comet"]}}}})");
    EventSchedule::Item& schedule = bats.SeasonBatSchedule->Schedules.At("daily");
    schedule.Start = ServerTime::UtcNow();
    EXPECT_EQ(bats.SeasonBat(), "feather");

    stage.Wait(TimeSpan::FromDays(1));
    EXPECT_THAT(bats.GetActualBats({"season_bat", "maple"}), ElementsAre("comet", "maple"));

    const vtDictionary<std::string, int> prices{{"comet", 1}, {"season_bat", 2}, {"maple", 3}};
    EXPECT_THAT(bats.GetActualBats(prices), ElementsAre(Pair("comet", 1), Pair("comet", 2), Pair("maple", 3)));

    schedule.Repeat = false;
    EXPECT_EQ(bats.SeasonBat(), "");
}

} // namespace
} // namespace GameServer
