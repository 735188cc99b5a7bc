/*
 * Times a frame of the park scene together with measuring its drawing at 540 by 960. A frame and a
 * measurement before the loop keep the work of the first time out of the result, and also give the
 * number of draw calls.
 */
#include "bench/BenchEngine.h"
#include "engine/assets/Instantiate.h"
#include "engine/assets/Resources.h"
#include "engine/display/Display.h"

#include <benchmark/benchmark.h>

namespace engine {
namespace {

void FrameOfThePark(benchmark::State& state)
{
    Engine engine(BenchSettings());
    Instantiate(Resources::Load<SceneObject>("samples/ParkInPlay"));
    engine.Frame();
    state.counters["draw calls"] = Display::Measure(540, 960).drawCalls;
    for (auto _ : state) {
        engine.Frame();
        Display::Measure(540, 960);
    }
    state.SetLabel("goal 10 ms");
}
BENCHMARK(FrameOfThePark)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();

} // namespace
} // namespace engine
