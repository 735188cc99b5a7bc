#include "client/services/AnalyticsManager.h"
#include "platform/game_analytics/LocalGameAnalytics.h"
#include "tests/client/services/ReportStage.h"

namespace {

using namespace platform;
using namespace testing;

struct GameAnalyticsSink : ReportStage {
    Lines TakeSent() { return calls.Take(LocalGameAnalytics::kService); }
};

TEST_F(GameAnalyticsSink, StartsOnceAndSendsWhatWaitedBeforeTheNextEvent)
{
    AnalyticsManager::CreateDesignEvent("first", 1.5f);
    AnalyticsManager::Initialize();
    AnalyticsManager::Initialize();
    AnalyticsManager::CreateIAPEvent("gems", "Currency", "USD", 99, "");
    Frame();
    EXPECT_THAT(TakeSent(), ElementsAre(StartsWith("SetCustomId"), "Initialize", "SubscribeAdImpressions"));

    AnalyticsManager::CreateAdEvent(AdAction::Show, AdType::RewardedVideo, "sdk", "hub");
    EXPECT_THAT(TakeSent(), ElementsAre("Design id=first value=1.5 fields={}", StartsWith("Business"),
                                        "Ad action=Show type=RewardedVideo sdk=sdk placement=hub"));
    EXPECT_EQ(LogEntries().back().text, "[Analytics Design Event] Show - RewardedVideo - sdk - hub");
}

TEST_F(GameAnalyticsSink, ThatCannotStartKeepsOnlyTheLatestEvents)
{
    GameAnalytics::Install(std::make_unique<LocalGameAnalytics>(false));
    Add<AnalyticsManager>();
    Frame();
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("no entry")));
    for (size_t i = 0; i < AnalyticsManager::kMaxUnprocessedEvents + 2; ++i)
        AnalyticsManager::CreateDesignEvent(ToText(i), 0);
    EXPECT_THAT(TakeSent(), IsEmpty());

    AnalyticsManager::Instance()->GameAnalyticsATTListenerDenied();
    TakeSent();
    AnalyticsManager::CreateDesignEvent("last", 0);
    const Lines sent = TakeSent();
    ASSERT_EQ(sent.size(), AnalyticsManager::kMaxUnprocessedEvents + 1);
    EXPECT_THAT(sent.front(), StartsWith("Design id=2 "));
}

TEST_F(GameAnalyticsSink, TurnsACommandsInstrumentationIntoEvents)
{
    Add<AnalyticsManager>();
    Frame();
    TakeSent();
    AnalyticsManager::HandleRegistryInstrumentation(JSONNode::ParseJSON("{}"));
    AnalyticsManager::HandleRegistryInstrumentation(JSONNode::ParseJSON(R"({
        "event_type": "store", "event_id": "pack", "_cmd_name": "Buy", "_cmd_index": 4, "_cmd_time": 0.5,
        "transactions": {"Regular": {"delta": -50, "val": 200}, "Premium": {"delta": 0, "val": 1}},
        "design_events": [["tap", 2.5]],
        "progression_events": [{"type": "Odd"}, {"type": "Draw", "prog1": "a", "prog2": "b", "score": 3}]})"));

    const std::string fields = R"( fields={"_cmd_name":"Buy","_cmd_index":4,"_cmd_time":0.5})";
    EXPECT_THAT(TakeSent(), ElementsAre("Resource flow=Sink currency=Regular amount=50 type=store id=pack" + fields,
                                        "Design id=tap value=2.5" + fields,
                                        R"(Progression status=Start path=["a","b",""] score=null)",
                                        R"(Progression status=Complete path=["a","b",""] score=3)"));
}

} // namespace
