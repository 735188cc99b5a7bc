#include "bench/BenchEngine.h"
#include "client/backend_kit/Plugin.h"
#include "client/rules/core/GameStateApi.h"
#include "client/rules/core/commands/AccountCommands.h"
#include "client/rules/core/tuning/TuningData.h"
#include "engine/core/RegisterClass.h"

#include <benchmark/benchmark.h>

struct CommandBenchCallbacks {
    static void OnNimbusTeamIDSet(Param /*teamId*/) {}
    static void OnNimbusBootFlowComplete(Param /*reason*/) {}

    BOOST_DESCRIBE_CLASS(CommandBenchCallbacks, (), (OnNimbusTeamIDSet, OnNimbusBootFlowComplete), (), ())
};

REGISTER_CLASS(CommandBenchCallbacks);

namespace GameServer {
namespace {

struct Player {
    GameStateApi View() const { return {nullptr, commands, tuning}; }

    std::shared_ptr<const TuningData> tuning = std::make_shared<TuningData>();
    std::shared_ptr<CommandSystem> commands = std::make_shared<CommandSystem>(nullptr, CommandContext{tuning});
};

void BuildThePlayersView(benchmark::State& state)
{
    const Player player;
    for (auto _ : state)
        benchmark::DoNotOptimize(player.View());
    state.SetLabel("goal 1 us");
}
BENCHMARK(BuildThePlayersView);

// The kit turns a blank name down, so it answers a record and has nothing to save.
void RunACommandWithoutItsSave(benchmark::State& state)
{
    Engine engine(BenchSettings());
    Plugin::Initialize("pitchduel", 0, Class::Named("CommandBenchCallbacks"), false);
    Plugin::CallQSDKFunction("BootFlow_Start", "Cold", "MainStart");
    const Player player;
    player.View().ExecuteCommand(CommandApi::CreateNewGameState{.nimbusTeamId = Plugin::GetTeamId(), .isUser = true});

    for (auto _ : state) {
        benchmark::DoNotOptimize(player.View().ExecuteCommand(CommandApi::UpdatePlayerName{.name = " "}).value());
        JSONNode::ReleaseUnusedReferences();
    }
    state.SetLabel("goal 20 us");
}
BENCHMARK(RunACommandWithoutItsSave);

} // namespace
} // namespace GameServer
