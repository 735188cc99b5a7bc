#include "bench/BenchEngine.h"
#include "engine/core/Component.h"

#include <benchmark/benchmark.h>

namespace engine {
namespace {

struct Counter : Component {
    void OnUpdate() override { ++updates; }

    Routine Sleep() { co_await Seconds{1e9f}; }

    int64_t updates = 0;
};

void FrameOf10000Updates(benchmark::State& state)
{
    Engine engine(BenchSettings());
    for (int i = 0; i < 10'000; ++i)
        SceneObject::Create("Counter")->AddComponent<Counter>();
    for (auto _ : state)
        engine.Frame();
    state.SetLabel("goal 500 us");
}
BENCHMARK(FrameOf10000Updates)->Unit(benchmark::kMicrosecond);

void FrameOf1000WaitingRoutines(benchmark::State& state)
{
    Engine engine(BenchSettings());
    const Ref<Counter> owner = SceneObject::Create("Owner")->AddComponent<Counter>();
    for (int i = 0; i < 1000; ++i)
        owner->StartRoutine(owner->Sleep());
    for (auto _ : state)
        engine.Frame();
    state.SetLabel("goal 100 us");
}
BENCHMARK(FrameOf1000WaitingRoutines)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace engine
