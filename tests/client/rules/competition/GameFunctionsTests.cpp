#include "client/rules/competition/DeeplinkFunctions.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/tuning/BotsTuningData.h"
#include "client/rules/core/tuning/DeepLinkTuningData.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;

TEST(GameFunctions, AFewAnswersNeedNoTuning)
{
    const GameFunctions game(nullptr);
    EXPECT_EQ(game.GetNumAllowedConnectionErrors(), 1);
    EXPECT_EQ(game.GetBotEmoteCooldown(), 0);
    EXPECT_FALSE(game.ShowAccountDeleteButton());
    EXPECT_THROW(game.Outs(), MissingReferenceError);
}

TEST(GameFunctions, ReadsSpansAndRangesFromTheirSections)
{
    const auto tuning = std::make_shared<TuningData>();
    const GameFunctions game(tuning);
    EXPECT_FALSE(game.ShowAccountDeleteButton());

    tuning->game = kNew;
    EXPECT_TRUE(game.ShowAccountDeleteButton());
    EXPECT_FLOAT_EQ(game.DoorSizeRange(), 0.5f);
    EXPECT_THROW(game.HeartbeatTimeout(), MissingReferenceError);
    tuning->game->PvpClientConfig = kNew;
    tuning->game->PvpClientConfig->HeartbeatTimeout = 2.1f;
    EXPECT_EQ(game.HeartbeatTimeout(), TimeSpan::FromMilliseconds(2100));
}

TEST(GameFunctions, AnExperimentRunsFromItsFirstToItsLastInstant)
{
    const RulesStage stage;
    ASSERT_EQ(ServerTime::UtcNow(), DateTime::FromParts({2025, 1, 6, 12}));
    stage.tuning->ReadDocument("experiments", Json::Parse(R"({"experiments": {
        "ending": {"active": true, "start_date": [2024, 3, 1, 12, 30], "end_date": [2025, 1, 6, 12, 0]},
        "ended": {"active": true, "start_date": [2024, 3, 1, 12, 30], "end_date": [2025, 1, 6, 11, 59]},
        "off": {"active": false, "start_date": [2024, 3, 1, 12, 30], "end_date": [2030, 1, 1, 0, 0]},
        "faulty": {"active": true, "start_date": [2024, 13, 1, 0, 0], "end_date": [2030]},
        "early": {"active": true, "start_date": [2025, 1, 6, 12, 1], "end_date": [2030, 1, 1, 0, 0]},
        "beginning": {"active": true, "start_date": [2025, 1, 6, 12, 0], "end_date": [2030, 1, 1, 0, 0]}}})"));

    const GameFunctions game(stage.tuning);
    EXPECT_THAT(game.GetActiveABTests().Keys(), ElementsAre("ending", "beginning"));
    EXPECT_THAT(game.GetParticipatingExperiments(), IsEmpty());
}

TEST(DeeplinkFunctions, OnlyATunedIdIsValid)
{
    const auto tuning = std::make_shared<TuningData>();
    const DeeplinkFunctions links(tuning);
    EXPECT_FALSE(DeeplinkFunctions(nullptr).IsEventIdValid("store") || links.IsEventIdValid("store"));

    tuning->deeplink = kNew;
    tuning->deeplink->Configurations.Add("store", {.FunctionName = "OpenStore"});
    EXPECT_THAT(links.GetEventFunction("store"), Pointee(testing::Field(&TuningFunction::FunctionName, "OpenStore")));
    EXPECT_FALSE(links.IsEventIdValid("Store"));
}

} // namespace
} // namespace GameServer
