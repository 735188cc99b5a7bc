#include "engine/base/Error.h"
#include "engine/core/Clock.h"
#include "engine/core/SimulatedDate.h"
#include "engine/device/Application.h"
#include "engine/device/Input.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;

struct MockHost : Host {
    MOCK_METHOD(void, OpenAddress, (const std::string&), (override));
    MOCK_METHOD(void, SetScreenNeverSleeps, (bool), (override));
};

TEST(Application, OnlyWebAddressesReachTheHost)
{
    Stage stage;
    auto host = std::make_unique<testing::NiceMock<MockHost>>();
    EXPECT_CALL(*host, OpenAddress("http://help.example/a?b=1&c=2"));
    EXPECT_CALL(*host, OpenAddress("HTTPS://help.example"));
    Application::SetHost(std::move(host));

    EXPECT_TRUE(Application::OpenAddress("http://help.example/a?b=1&c=2"));
    EXPECT_TRUE(Application::OpenAddress("HTTPS://help.example"));
    for (const char* refused : {"", "file:///etc/passwd", "--help", "httpx://a", " http://a", "http://a\nb"})
        EXPECT_FALSE(Application::OpenAddress(refused)) << refused;
}

TEST(Application, ALateHostLearnsThatTheScreenNeverSleeps)
{
    Stage stage;
    Application::SetScreenNeverSleeps(true);
    auto host = std::make_unique<MockHost>();
    EXPECT_CALL(*host, SetScreenNeverSleeps(true));
    Application::SetHost(std::move(host));
}

TEST(Application, LeavingCancelsAFingerThatIsDown)
{
    Stage stage;
    Input::Feed({PointerChange::Kind::Down, 0, {3, 4}});
    stage.Frame();
    Application::Leave();
    stage.Frame(5);
    Application::Return();
    stage.Frame();
    EXPECT_THAT(Input::Touches(), ElementsAre(testing::FieldsAre(0, Vector2{3, 4}, TouchPhase::Cancelled)));
}

TEST(Application, AMachineThatSleepsWhileTheGameIsMinimisedDoesNotBringItBack)
{
    Stage stage;
    Application::SetLaunchLink("");
    Application::Leave();
    Clock::SimulateSleep(TimeSpan::FromHours(8));
    stage.Frame(2);
    EXPECT_TRUE(Engine::Current().IsPaused());
    EXPECT_NEAR(Clock::RealTime(), 8 * 3600, 0.1);

    Application::Return();
    stage.Frame();
    EXPECT_LT(Clock::UnscaledFrameTime(), 0.1);
}

TEST(Application, ReportsMadeInAPauseReachEveryListenerAfterIt)
{
    Stage stage;
    std::vector<std::string> seen;
    Application::OnAppLink().Add([](const std::string&) { throw Error("bad listener"); });
    Application::OnAppLink().Add([&](const std::string& link) { seen.push_back(link); });
    Application::OnLowMemory().Add([&] { seen.push_back("low memory"); });

    Application::Leave();
    Application::ReportAppLink("https://game.example/?event_id=7");
    Application::ReportLowMemory();
    stage.Frame();
    EXPECT_THAT(seen, ElementsAre());

    Application::Return();
    stage.Frame();
    EXPECT_THAT(seen, ElementsAre("https://game.example/?event_id=7", "low memory"));
    EXPECT_EQ(stage.TakeErrors().size(), 1u);
}

} // namespace
} // namespace engine
