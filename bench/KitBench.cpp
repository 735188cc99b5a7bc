/*
 * Times the kit through its plain C entry points, with no engine behind it. Each benchmark makes a
 * Player, which gives the kit a fresh save folder and starts it, and then calls functions in the
 * kit. Arguments are tagged values, and a text travels as the id of a registered string, so what
 * comes back as a string or a node has to be released by id. The kit's parameter list is shared
 * state, which Call clears, fills and then uses, in that order.
 */
#include "kit/boundary/qsdkplugin.h"

#include <benchmark/benchmark.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>

namespace {

QSDKParam Text(const char* text)
{
    return {QSDK_PARAM_STRING, _QSDK_RegisterString(text)};
}

QSDKParam Number(int64_t number)
{
    return {QSDK_PARAM_LONG, number};
}

// Strings and nodes are held by id and must be given back, while a number holds nothing. It also
// serves as addEngineParam, where it drops the arguments that the kit sends out, since no engine
// is there to read them.
void Release(QSDKParam param)
{
    if (param.type == QSDK_PARAM_STRING)
        _QSDK_UnregisterString(param.value);
    else if (param.type == QSDK_PARAM_JSON_NODE)
        _QSDK_RemoveJSONNodeId(param.value);
}

template<class... Params>
void Call(const char* function, Params... params)
{
    // What an earlier call left in the list would otherwise go along with this one.
    _QSDK_ClearParams();
    // The function's name is itself the first parameter, so a call with a text and a number adds
    // three.
    for (const QSDKParam param : {Text(function), params...})
        _QSDK_AddParam(param);
    Release(_QSDK_CallFunctionN());
}

// A player with the shipped tuning, saved in a folder that goes with it.
class Player {
public:
    Player()
    {
        // The six X at the end of the name are replaced in place, so m_folder is the real path
        // from here on.
        if (!mkdtemp(m_folder.data()))
            throw std::runtime_error("Cannot make " + m_folder);
        // Set before the kit starts. The last argument lets it replace the folder of an earlier
        // Player in the same process.
        setenv("DIAMOND_RALLY_SAVES", m_folder.c_str(), true);
        Launch("Command_CreateNewGameState");
    }

    ~Player()
    {
        // The kit has to end before the folder is removed from under it.
        _QSDK_AppDestroyed();
        std::filesystem::remove_all(m_folder);
    }

    // May be called again on the same Player. The folder stays the same, so a later start finds
    // what the first one left there.
    void Launch(const char* firstCommand) const
    {
        const QSDKCallbackTable callbacks{
            // The time of a call that fails would mean nothing.
            .errorHandler =
                [](int32_t, int64_t message, int64_t, int64_t) {
                    std::fprintf(stderr, "%s\n", _QSDK_GetRegisteredString(message));
                    std::abort();
                },
            .clearEngineParams = [] {},
            .addEngineParam = Release,
            .callEngineFunctionN = [] { return QSDKParam(); },
            .callEngineMethodN = [] { return QSDKParam(); },
            .logWatcher = [](int32_t, int64_t message) { _QSDK_UnregisterString(message); },
        };
        _QSDK_Init("pitchduel", 1 << 24, (m_folder + "/code.vta").c_str(), true, &callbacks, 65536, false);
        Call("BootFlow_Start", Text("Cold"), Text("MainStart"));
        Call(firstCommand, Text("bench"));
    }

private:
    std::string m_folder = std::filesystem::temp_directory_path() / "kit-bench-XXXXXX";
};

void KitModuleQuery(benchmark::State& state)
{
    const Player player;
    // Both lookups are done once, outside the loop, so that the time is that of the method call
    // and of registering its two texts.
    const QSDKParam registry = _QSDK_CallFunction0(Text("GetRegistry"));
    const QSDKParam cards = _QSDK_CallFunction2(Text("getattr"), registry, Text("cards_manager"));
    for (auto _ : state)
        benchmark::DoNotOptimize(_QSDK_CallMethod1(cards, Text("get_card_level"), Text("DesignatedHitter0")));
    state.SetLabel("goal 2 us");
}
BENCHMARK(KitModuleQuery)->Unit(benchmark::kMicrosecond);

void KitCommandWithSave(benchmark::State& state)
{
    const Player player;
    for (auto _ : state)
        Call("Command_IncrementCardViewedCount", Text("Pitcher0"));
    state.SetLabel("goal 1 ms");
}
BENCHMARK(KitCommandWithSave)->Unit(benchmark::kMillisecond)->UseRealTime();

void KitPostThatOpensACrate(benchmark::State& state)
{
    const Player player;
    for (auto _ : state) {
        // Each iteration needs a crate of its own to open, and granting it is not part of the
        // time.
        state.PauseTiming();
        Call("Command_Debug_GrantCrate", Text("matchwin_golden_1"), Number(0));
        state.ResumeTiming();
        Call("PostBulkCommands", Number(1), Text("OpenMatchWinCrate"));
        // Timed as well, so that work which the post leaves to the next update is counted.
        _QSDK_AppUpdate(0, 0);
    }
    state.SetLabel("goal 2 ms");
}
BENCHMARK(KitPostThatOpensACrate)->Unit(benchmark::kMillisecond)->UseRealTime();

void KitStartUp(benchmark::State& state)
{
    // The constructor has already made a new game state, so the starts in the loop are those of a
    // returning player.
    const Player player;
    for (auto _ : state)
        player.Launch("Command_FixupGameState");
    state.SetLabel("goal 50 ms");
}
BENCHMARK(KitStartUp)->Unit(benchmark::kMillisecond)->UseRealTime();

} // namespace
