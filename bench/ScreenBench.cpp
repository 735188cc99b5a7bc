#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/startup/BootFlow.h"
#include "client/ui/collection/RosterScreen.h"
#include "client/ui/collection/lineup/MatchSetupScreen.h"
#include "engine/assets/SceneLoader.h"
#include "tests/support/GameStage.h"
#include "tests/support/RulesStage.h"

#include <benchmark/benchmark.h>

namespace {

// The first of a run also reads the screen's templates and draws its letters. After a match the master scene is new.
enum class Visit { First, AfterAMatch, Again };

void OpenLineup()
{
    MatchSetupScreen::Show(1, GameServer::OpsTuningType::Invalid, true);
}

// The call and the frame that lays the screen out, for a player who owns every card.
void OpenHeaviestScreen(benchmark::State& state, void (*open)(), Visit visit)
{
    GameStage game(Player::Rich);
    for (const std::string& id : game.State()->Cards().CardsInOrder())
        RulesStage::Do("Debug_GrantCards", id, 3);
    if (visit != Visit::First)
        open();
    for (auto _ : state) {
        state.PauseTiming();
        if (visit == Visit::AfterAMatch)
            SceneLoader::Load("Master");
        else
            BootFlow::RestartMenuSystem();
        game.Frame(10);
        state.ResumeTiming();

        open();
        game.Frame();
    }
    state.SetLabel("goal 8 ms, pictures aside");
}
BENCHMARK_CAPTURE(OpenHeaviestScreen, roster_first, RosterScreen::Show, Visit::First)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(1);
BENCHMARK_CAPTURE(OpenHeaviestScreen, roster_after_a_match, RosterScreen::Show, Visit::AfterAMatch)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(20);
BENCHMARK_CAPTURE(OpenHeaviestScreen, lineup_first, OpenLineup, Visit::First)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(1);
BENCHMARK_CAPTURE(OpenHeaviestScreen, lineup_after_a_match, OpenLineup, Visit::AfterAMatch)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(20);
BENCHMARK_CAPTURE(OpenHeaviestScreen, lineup_again, OpenLineup, Visit::Again)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(20);

} // namespace
