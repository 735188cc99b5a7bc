#include "bench/BenchEngine.h"
#include "client/common/events/BootEvents.h"

#include <benchmark/benchmark.h>

#include <array>

namespace {

struct Listener : Tracked {
    void Hear(const GameEvents::BundleTotalEvent& event) { bundles += event.totalBundleCount; }

    int64_t bundles = 0;
};

void RaiseAnEventTo10Listeners(benchmark::State& state)
{
    Engine engine(BenchSettings());
    std::array<Listener, 10> listeners;
    for (Listener& listener : listeners)
        EventManager::AddListener(&listener, &Listener::Hear);
    for (auto _ : state)
        EventManager::Raise(GameEvents::BundleTotalEvent(1));
    state.SetLabel("goal 200 ns");
}
BENCHMARK(RaiseAnEventTo10Listeners);

} // namespace
