#include "bench/BenchEngine.h"
#include "client/backend_kit/Plugin.h"
#include "client/rules/competition/OpponentFunctions.h"
#include "client/rules/competition/SeasonTournamentFunctions.h"
#include "client/rules/core/GameStateApi.h"
#include "client/rules/core/Registry.h"
#include "client/rules/core/commands/AccountCommands.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/rules/core/util/Debug.h"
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

    // Needs an engine.
    void Boot() const
    {
        Plugin::Initialize("pitchduel", 0, Class::Named("CommandBenchCallbacks"), false);
        Plugin::CallQSDKFunction("BootFlow_Start", "Cold", "MainStart");
        View().ExecuteCommand(CommandApi::CreateNewGameState{.nimbusTeamId = Plugin::GetTeamId(), .isUser = true});
    }

    void BootWithRules() const
    {
        Boot();
        Registry::Initialize();
        for (const std::string_view name : TuningData::DocumentNames())
            tuning->ReadDocument(name, JSONNode::GetJSONTuningRoot(std::string(name)).ToJson());
    }

    std::shared_ptr<TuningData> tuning = std::make_shared<TuningData>();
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
    const Player player;
    player.Boot();

    for (auto _ : state) {
        benchmark::DoNotOptimize(player.View().ExecuteCommand(CommandApi::UpdatePlayerName{.name = " "}).value());
        JSONNode::ReleaseUnusedReferences();
    }
    state.SetLabel("goal 20 us");
}
BENCHMARK(RunACommandWithoutItsSave);

// In the last world, which has the most cards to choose from. The rules' log is made but not printed.
void BuildOneBot(benchmark::State& state)
{
    Engine engine(BenchSettings());
    const Player player;
    player.BootWithRules();
    const int lastWorld = 3;
    Plugin::CallQSDKFunction("Command_Debug_UnlockWorld", lastWorld);
    Util::Debug::output = {};

    const OpponentFunctions opponent(std::make_shared<OpponentStateData>(), player.tuning);
    for (auto _ : state) {
        opponent.CreateNewBotGameState({}, player.View(), lastWorld, 0, {}, true, 9);
        JSONNode::ReleaseUnusedReferences();
    }
    state.SetLabel("goal 50 us");
}
BENCHMARK(BuildOneBot)->Unit(benchmark::kMicrosecond);

// The qualifier, the season round and the final, each to its end.
void SimulateASeasonOfAHundredTeams(benchmark::State& state)
{
    Engine engine(BenchSettings());
    const Player player;
    player.BootWithRules();
    SeasonTournamentTuningData& rules = *player.tuning->seasontournaments;
    for (auto& [key, schedule] : rules.Tournaments)
        schedule.NumTeams = 100;
    SeasonTournamentStateData season;
    player.View().SeasonTournament().CreateSeasonTournament(DateTime::UnixEpoch(), "seasontournament_000", "Pro",
                                                            season);
    const auto points = [](MatchResult result, int scoreDiff, int) {
        return scoreDiff + 1000.0 * (result == MatchResult::Win);
    };

    for (auto _ : state) {
        for (const auto& [id, entry] : season.tournamentState.tournaments)
            benchmark::DoNotOptimize(SeasonTournamentSim::UpdateTournamentLeaderboard(
                player.View(), rules, entry, id, points, entry.Duration.TotalSeconds(), true));
        JSONNode::ReleaseUnusedReferences();
    }
    state.SetLabel("goal 2 ms");
}
BENCHMARK(SimulateASeasonOfAHundredTeams)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace GameServer
