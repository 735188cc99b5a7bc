#include "client/rules/core/tuning/DeepLinkTuningData.h"
#include "client/rules/core/tuning/TuningCallerExtensions.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/services/links/DeepLinkManager.h"
#include "client/services/links/OutsideLinks.h"
#include "client/session/GameServerManager.h"
#include "engine/assets/Templates.h"
#include "engine/device/Application.h"
#include "engine/device/Device.h"
#include "engine/device/InputScript.h"
#include "engine/text/Text.h"
#include "tests/client/services/ServiceStage.h"
#include "tests/support/OpenedAddresses.h"

#include <gmock/gmock.h>

using namespace GameServer;
using namespace testing;

namespace {

const std::string kLink = "https://links.diamondrally.example/?event_id=";

TEST(DeepLinks, OnlyTheGamesOwnAddressWithNothingButAnIdIsAccepted)
{
    ServiceStage<DeepLinkManager> stage;
    const std::pair<std::string, const char*> cases[] = {
        {kLink + "123", "123"},
        {kLink, ""},
        {kLink + "123&more=1", "earlier"},
        {kLink + "123#part", "earlier"},
        {kLink + "a%20b", "earlier"},
        {"http://links.diamondrally.example/?event_id=1", "earlier"},
        {"https://links.diamondrally.example/path?event_id=1", "earlier"},
        {"https://links.diamondrally.example.evil.example/?event_id=1", "earlier"},
        {"https://LINKS.diamondrally.example/?event_id=1", "earlier"},
    };
    for (const auto& [address, pending] : cases) {
        DeepLinkManager::Instance()->PendingEventId = "earlier";
        Application::ReportAppLink(address);
        stage.Frame();
        EXPECT_EQ(DeepLinkManager::Instance()->PendingEventId, pending) << address;
    }
}

TEST(DeepLinks, ALaunchAddressCountsAndOneThatIsNoAddressDoesNoHarm)
{
    for (const auto& [launch, pending] : {std::pair(kLink + "7", "7"), {"::no address", ""}}) {
        Stage stage(Stage::Content::Shipped);
        Application::SetLaunchLink(launch);
        EXPECT_EQ(stage.Add<DeepLinkManager>()->PendingEventId, pending);
        Application::ReportAppLink(kLink + "8");
        stage.Frame();
        EXPECT_EQ(DeepLinkManager::Instance()->PendingEventId, "8");
    }
}

TEST(DeepLinks, ProcessingRunsTheTunedFunctionOnceAndDropsAnUnknownId)
{
    ServiceStage<DeepLinkManager> stage;
    static int s_opened;
    s_opened = 0;
    const TuningCallable open{TuningFunctionType::Static_Function, "Shop", "Open", +[] { ++s_opened; }};
    const_cast<DeepLinkTuningData&>(*GameServerManager::Tuning()->deeplink)
        .Configurations.Add("shop", {.FunctionType = open.kind, .FunctionClass = "Shop", .FunctionName = "Open"});

    const auto links = DeepLinkManager::Instance();
    for (const char* id : {"shop", "unknown"}) {
        links->OnDeeplinkActivated(kLink + id);
        links->ProcessEvent();
        links->ProcessEvent();
        EXPECT_EQ(s_opened, 1);
        EXPECT_FALSE(links->HasPendingEvent());
    }
}

TEST(OutsideLinks, OnlyWebAddressesReachTheBrowser)
{
    ServiceStage<> stage;
    const std::vector<std::string>& opened = OpenedAddresses();

    const auto page = Instantiate(Templates::Parse(R"({"name": "Page", "look": "Canvas", "EventSystem": {},
        "children": [{"name": "Words", "look": "Message", "size": [600, 100], "Text": {"takesTouches": true},
                      "OpenHyperlinks": {}}]})"));
    for (const char* text : {"<link=https://rules.example/a?b=1>MMMMMM</link>",
                             "<link=file:///etc/passwd>MMMMMM</link>", "<link=--help>MMMMMM</link>", "MMMMMM"}) {
        page->GetComponentInChildren<Text>()->SetText(text);
        stage.Play(InputScript().Tap("Page/Words"));
        stage.Frame(2);
    }
    stage.Add<SurveyButton>()->OnClick();

    EXPECT_THAT(opened, ElementsAre("https://rules.example/a?b=1",
                                    "https://survey.diamondrally.example/?device=" + Device::UniqueId()));
}

} // namespace
