/*
 * Measures what Plugin adds to a call into the kit, and how long it takes to turn a node into a
 * struct. The same function with the same two arguments is called once with raw parameters and
 * once through Plugin, so the difference between the two rows is the price of the wrapper. Each
 * benchmark makes an Engine first and starts the kit after it.
 */
#include "bench/BenchEngine.h"
#include "client/backend_kit/Plugin.h"
#include "engine/base/Log.h"
#include "engine/core/Class.h"
#include "engine/data/JsonMapping.h"
#include "kit/boundary/qsdkplugin.h"

#include <benchmark/benchmark.h>

namespace {

struct CardRecord {
    std::string id = "SecondBase2", name = "Dusty Alvarez", position = "SecondBase", rarity = "EPIC";
    int level = 7, count = 120, cost = 4000, salary = 35, power = 61, contact = 74, speed = 55, division = 3;
    double accuracy = 0.82, range = 1.5, arm = 0.4, luck = 0.05;
    int64_t acquired = 1'736'164'800, upgraded = 1'736'251'200;
    bool isNew = false, isActive = true;

    // The mapping goes by this list, so a member that is missing here would not be read. It names
    // 4 strings, 8 ints, 4 doubles, 2 long integers and 2 flags, which are the 20 in the
    // benchmark's name.
    BOOST_DESCRIBE_CLASS(CardRecord, (),
                         (id, name, position, rarity, level, count, cost, salary, power, contact, speed, division,
                          accuracy, range, arm, luck, acquired, upgraded, isNew, isActive),
                         (), ())
};

// Nothing here makes the kit call back, so any class will do.
void StartKit()
{
    // Keeps the lines that the start logs out of the table of results.
    Log::SetConsoleEnabled(false);
    Plugin::Initialize("pitchduel", 0, Class::Named("QSDK.Plugin"), false);
    Log::SetConsoleEnabled(true);
}

// A function that does next to nothing, so that the difference is not lost in the kit's own time.
constexpr const char* kFunction = "setVariable";

// The strings are registered in every call, because the call through Plugin also begins with plain
// C strings. Registering them once beforehand would make the comparison unfair.
void CallTheBareKit()
{
    const QSDKParam name{QSDK_PARAM_STRING, _QSDK_RegisterString(kFunction)};
    const QSDKParam text{QSDK_PARAM_STRING, _QSDK_RegisterString("NimbusDisableNimbus")};
    benchmark::DoNotOptimize(_QSDK_CallFunction2(name, text, {QSDK_PARAM_LONG, 1}));
}

void CallTheKitThroughPlugin()
{
    benchmark::DoNotOptimize(Plugin::CallQSDKFunction(kFunction, "NimbusDisableNimbus", 1));
}

// Both variants go through the same function pointer, so its cost cancels out in the difference.
void KitCallWith2Arguments(benchmark::State& state, void (*call)(), const char* label)
{
    Engine engine(BenchSettings());
    StartKit();
    for (auto _ : state)
        call();
    state.SetLabel(label);
}
BENCHMARK_CAPTURE(KitCallWith2Arguments, bare, CallTheBareKit, "");
BENCHMARK_CAPTURE(KitCallWith2Arguments, plugin, CallTheKitThroughPlugin, "goal 500 ns over the bare call");

void ReadARecordOf20MembersFromANode(benchmark::State& state)
{
    Engine engine(BenchSettings());
    StartKit();
    CardRecord card;
    // Made from the card itself, so each pass writes the same values back and does the same work.
    const JSONNode node = JSONNode::FromObject(card);
    for (auto _ : state) {
        // ToJson is inside the loop, so the goal covers the conversion of the node as well as the
        // reading.
        ReadJsonInto(node.ToJson(), card, Dialect::Node);
        benchmark::DoNotOptimize(card);
    }
    state.SetLabel("goal 5 us");
}
BENCHMARK(ReadARecordOf20MembersFromANode);

} // namespace
