#include "client/rules/economy/CardFunctions.h"
#include "client/session/BootFlow.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/MatchSetupScreen.h"
#include "client/ui/collection/RosterScreen.h"
#include "engine/assets/SceneLoader.h"
#include "tests/support/GameStage.h"
#include "tests/support/RulesStage.h"

#include <benchmark/benchmark.h>

namespace {

enum class Visit { First, Later };

void OpenLineup()
{
    MatchSetupScreen::Show(1, GameServer::OpsTuningType::Invalid, true);
}

// The call and the frame that lays the screen out, for a player who owns every card. A first visit is the one after
// each match, which finds the master scene new.
void OpenScreen(benchmark::State& state, void (*open)(), Visit visit)
{
    GameStage game(Player::Rich);
    for (const std::string& id : game.State()->Cards().CardsInOrder())
        RulesStage::Do("Debug_GrantCards", id, 3);
    open();
    for (auto _ : state) {
        state.PauseTiming();
        if (visit == Visit::First)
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
BENCHMARK_CAPTURE(OpenScreen, roster, RosterScreen::Show, Visit::First)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenScreen, roster_again, RosterScreen::Show, Visit::Later)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenScreen, lineup, OpenLineup, Visit::First)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenScreen, lineup_again, OpenLineup, Visit::Later)->Unit(benchmark::kMillisecond);

} // namespace
