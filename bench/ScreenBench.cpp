#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/startup/BootFlow.h"
#include "client/ui/collection/RosterScreen.h"
#include "client/ui/collection/lineup/MatchSetupScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/social/profile/ChangeNameScreen.h"
#include "engine/assets/Instantiate.h"
#include "engine/assets/Resources.h"
#include "engine/assets/SceneLoader.h"
#include "engine/core/Class.h"
#include "engine/core/Engine.h"
#include "engine/display/FrameDrawing.h"
#include "tests/support/GameStage.h"
#include "tests/support/RulesStage.h"

#include <benchmark/benchmark.h>

#include <ctime>

namespace {

// The first of a run also reads the screen's templates and draws its letters. After a match the master scene is new.
enum class Visit { First, AfterAMatch, Again };

void OpenLineup()
{
    MatchSetupScreen::Show(1, GameServer::OpsTuningType::Invalid, true);
}

double ProcessorMilliseconds()
{
    return static_cast<double>(std::clock()) * 1000 / CLOCKS_PER_SEC;
}

// All that a tap on its button costs, for a player who owns every card: the frame that opens the screen, and those
// after it, in which its lists come.
void OpenHeaviestScreen(benchmark::State& state, void (*open)(), Visit visit)
{
    GameStage game(Player::Rich);
    for (const std::string& id : game.State()->Cards().CardsInOrder())
        RulesStage::Do("Debug_GrantCards", id, 3);
    if (visit != Visit::First)
        open();
    for (auto _ : state) {
        if (visit == Visit::AfterAMatch)
            SceneLoader::Load("Master");
        else
            BootFlow::RestartMenuSystem();
        game.Frame(10);

        Engine::Post(open);
        const double begin = ProcessorMilliseconds();
        game.Frame(3);
        state.SetIterationTime((ProcessorMilliseconds() - begin) / 1000);
    }
    state.SetLabel("goal 8 ms, pictures aside");
}
BENCHMARK_CAPTURE(OpenHeaviestScreen, roster_first, RosterScreen::Show, Visit::First)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(1);
BENCHMARK_CAPTURE(OpenHeaviestScreen, roster_after_a_match, RosterScreen::Show, Visit::AfterAMatch)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(20);
BENCHMARK_CAPTURE(OpenHeaviestScreen, lineup_first, OpenLineup, Visit::First)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(1);
BENCHMARK_CAPTURE(OpenHeaviestScreen, lineup_after_a_match, OpenLineup, Visit::AfterAMatch)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(20);
BENCHMARK_CAPTURE(OpenHeaviestScreen, lineup_again, OpenLineup, Visit::Again)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(20);

// Every screen that has a template, one after the other: reading it, making it and its first layout. The lists that a
// screen fills when it is shown are left out. Those above the goal stand behind it by name.
void OpenEveryScreenForTheFirstTime(benchmark::State& state)
{
    constexpr double kGoal = 8;
    for (auto _ : state) {
        GameStage game(Player::Rich);
        for (const Class* screen : Class::All()) {
            const double begin = ProcessorMilliseconds();
            const Ref<Menu> menu = Resources::Find<Menu>(screen->name);
            if (!menu)
                continue;
            const Ref<SceneObject> opened = Instantiate(menu, MenuManager::Instance()->Owner())->Owner();
            opened->SetActive(true);
            game.Frame();
            if (const double cost = ProcessorMilliseconds() - begin; cost > kGoal)
                state.counters[screen->name] = cost;
            opened->Destroy();
            game.Frame(10);
        }
    }
    state.SetLabel("goal 8 ms each");
}
BENCHMARK(OpenEveryScreenForTheFirstTime)->Unit(benchmark::kMillisecond)->Iterations(1);

// A menu that nobody touches, drawn at half size.
void FrameOfAMenuAtRest(benchmark::State& state, void (*open)())
{
    GameStage game(Player::Calm);
    open();
    const auto showFrame = [&] {
        game.Frame();
        FrameDrawing::Current().DrawShownScreen({540, 960});
        glFinish();
    };
    for (int frame = 0; frame < 300; ++frame)
        showFrame();
    for (auto _ : state)
        showFrame();
    state.SetLabel("goal 2 ms");
}
BENCHMARK_CAPTURE(FrameOfAMenuAtRest, hub, [] {})
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->Iterations(300);
BENCHMARK_CAPTURE(FrameOfAMenuAtRest, popup_with_rays, [] { ChangeNameScreen::Show(); })
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->Iterations(300);

} // namespace
