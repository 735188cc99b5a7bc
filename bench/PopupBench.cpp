/*
 * Measures what an open dialog costs, first in a whole frame with the park beneath it and then as
 * its own share alone. OpenPopup brings the dialog up and lets it settle, so that neither loop
 * times the opening. It needs a running engine.
 */
#include "bench/BenchEngine.h"
#include "engine/assets/Resources.h"
#include "engine/assets/Templates.h"
#include "engine/display/Display.h"

#include <benchmark/benchmark.h>

namespace engine {
namespace {

// A dialog with a whole screen of pieces under its dimmer, at rest. Without its backdrop, which would hide the park.
void OpenPopup(Engine& engine)
{
    Instantiate(Templates::Parse(R"({"template": "SamplePopup", "look": "Canvas", "Image": {"enabled": false}})"));
    // Gives the dialog time to finish opening, and the measurement after it takes the cost of
    // drawing it for the first time.
    for (int frame = 0; frame < 60; ++frame)
        engine.Frame();
    Display::Measure(540, 960);
}

void FrameOfTheParkUnderAPopup(benchmark::State& state)
{
    Engine engine(BenchSettings());
    Instantiate(Resources::Load<SceneObject>("samples/ParkInPlay"));
    OpenPopup(engine);
    for (auto _ : state) {
        engine.Frame();
        Display::Measure(540, 960);
    }
    state.SetLabel("goal 12 ms");
}
BENCHMARK(FrameOfTheParkUnderAPopup)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();

void OwnShareOfAPopup(benchmark::State& state)
{
    Engine engine(BenchSettings());
    OpenPopup(engine);
    for (auto _ : state) {
        engine.Frame();
        const Display::FrameCost cost = Display::Measure(540, 960);
        // The reported time is the share that Measure returns, so the engine's frame before it is
        // not in the result.
        state.SetIterationTime(cost.ownSeconds);
        // Overwritten in each iteration, so the table shows the count of the last frame.
        state.counters["draw calls"] = cost.drawCalls;
    }
    state.SetLabel("goal 500 us, 20 draw calls");
}
BENCHMARK(OwnShareOfAPopup)->Unit(benchmark::kMicrosecond)->UseManualTime()->Iterations(200);

} // namespace
} // namespace engine
