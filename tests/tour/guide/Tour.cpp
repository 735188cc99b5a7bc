/*
 * Turns each stop of a tour into a GoogleTest test of its own, which opens a screen, takes its
 * picture, looks for faults and leaves again. The Tour constructor registers these tests and notes
 * the screens' names, so tours must be made before the tests are run. A further test holds those
 * names against the registered menu classes and fails for a menu that no tour visits.
 */
#include "tests/tour/Tour.h"

#include "client/common/BuildConfig.h"
#include "client/ui/framework/MenuManager.h"
#include "engine/assets/Resources.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"
#include "engine/core/Class.h"
#include "engine/core/Scene.h"
#include "engine/device/InputScript.h"
#include "engine/onlooker/Onlooker.h"
#include "engine/ui/Canvas.h"
#include "tests/support/MatchStage.h"
#include "tests/tour/guide/Album.h"
#include "tests/tour/guide/ScreenFaults.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

namespace {

// A stop that lets weeks pass finds many popups waiting at home.
constexpr int kMostStepsHome = 100;

// Made on first use, as a Tour that is a global elsewhere can be constructed before this file's
// own globals.
std::set<std::string>& ToursScreens()
{
    static std::set<std::string> s_screens;
    return s_screens;
}

bool Shows(const Class& screen)
{
    for (const Ref<SceneObject>& root : Scenes::Roots()) {
        for (const Ref<Component>& component : root->GetComponentsInChildren<Component>()) {
            if (!screen.isInstance(*component))
                continue;
            // A component under a disabled canvas does not count, and the search goes on; one with
            // no canvas above it does.
            if (const Ref<Canvas> canvas = Canvas::Above(*component->Owner()); !canvas || canvas->IsEnabled())
                return true;
        }
    }
    return false;
}

bool IsAt(const std::string& home)
{
    const std::vector<Ref<Menu>> stack = MenuManager::Stack();
    // Being in front on the stack is not enough for home: something smaller than the screen must
    // be open to a tap, too.
    const auto isReachable = [&](const Onlooker::SeenControl& control) {
        return control.tapPlace && !Onlooker::FillsScreen(*control.object);
    };
    return !stack.empty() && Class::Of(*stack.front()).name == home &&
           std::ranges::any_of(Onlooker().Controls(), isReachable);
}

class Visit : public testing::Test {
public:
    explicit Visit(Tour::Stop stop)
        : m_stop(std::move(stop))
    {}

private:
    void TestBody() override
    {
        const Class& screen = Class::Named(m_stop.screen);
        MatchStage game(m_stop.player, m_stop.buildConfig);
        const Ref<Menu> start = MenuManager::PeekMenuStack();
        const std::string home = start ? Class::Of(*start).name : "";

        m_stop.open(game);
        game.Run(m_stop.secondsToSettle);
        // Taken before the assertion, so that there is a picture even when the screen failed to
        // open. ASSERT_TRUE then ends the test without inspecting or leaving.
        Album::Add(Format("{0} {1}", m_stop.screen, m_stop.state));
        ASSERT_TRUE(Shows(screen)) << m_stop.screen << " does not show. " << Onlooker().Describe();
        Inspect(game);

        if (m_stop.leave)
            LeaveItsOwnWay(game, screen);
        else
            GoBack(game, home);
    }

    static void Inspect(const GameStage& game)
    {
        std::vector<std::string> faults = FindScreenFaults();
        // Matches the end of the complaint that CheckText writes, so the two wordings must change
        // together.
        if (BuildConfig::IsDevBuild())
            std::erase_if(faults, [](const std::string& fault) { return fault.ends_with("a placeholder in it"); });
        for (const LogEntry& entry : game.LogEntries())
            if (entry.text.starts_with("Drawing a stand-in"))
                faults.push_back(entry.text);
        EXPECT_TRUE(faults.empty()) << Join(faults, "\n");
    }

    void LeaveItsOwnWay(GameStage& game, const Class& screen) const
    {
        m_stop.leave(game);
        EXPECT_TRUE(game.RunUntil([&] { return !Shows(screen); }, 20)) << "It stays. " << Onlooker().Describe();
    }

    static void GoBack(GameStage& game, const std::string& home)
    {
        // Each round does one thing: "Tap to continue" comes first, then the first answer that can
        // be tapped, then the back key. The limit makes a screen that will not close fail the test
        // instead of hanging it.
        for (int steps = 0; steps < kMostStepsHome && !IsAt(home); ++steps) {
            // What is new or was won meanwhile comes up there.
            const char* const answers[] = {"Collect", "Surprise Me", "#option1"};
            const auto* answer = std::ranges::find_if(answers, [&](const char* label) { return game.CanTap(label); });
            if (game.Sees("Tap to continue"))
                game.Play(InputScript().Tap({540, 960}));
            else
                answer != std::end(answers) ? game.Tap(*answer) : game.PressBack();
            game.Run(1);
        }
        EXPECT_TRUE(IsAt(home)) << "The back key does not lead home. " << Onlooker().Describe();
    }

    Tour::Stop m_stop;
};

TEST(EveryScreen, HasATemplateAndIsInATour)
{
    Stage stage(Stage::Content::Shipped);
    for (const Class* each : Class::All()) {
        // Whether a class is a Menu is asked of an instance, so each component class that can be
        // created is made once and dropped.
        if (each->family != Class::Family::Component || !each->create || !dynamic_cast<Menu*>(each->create().get()))
            continue;
        EXPECT_TRUE(Resources::Find<SceneObject>(each->name)) << each->name << " has no template";
        EXPECT_TRUE(ToursScreens().contains(each->name)) << each->name << " is in no tour";
    }
}

} // namespace

Tour::Tour(const std::string& area, std::vector<Stop> stops)
{
    for (const Stop& stop : stops) {
        ToursScreens().insert(stop.screen);
        // The screen "Shop" in the state "no coins" becomes "Shop_no_coins".
        const std::string name = stop.screen + "_" + Replace(stop.state, " ", "_");
        // The Visit is made only when its test runs, after stops is gone, so the lambda holds a
        // copy of the stop. GoogleTest deletes the Visit.
        testing::RegisterTest(("Tour/" + area).c_str(), name.c_str(), nullptr, nullptr, __FILE__, __LINE__,
                              [stop]() -> testing::Test* { return new Visit(stop); });
    }
}
