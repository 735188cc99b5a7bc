/*
 * Measures one engine frame while 500 endless tweens of four kinds run; setup happens once, before
 * the timed loop.
 */
#include "bench/BenchEngine.h"
#include "engine/tween/Tweens.h"

#include <benchmark/benchmark.h>

namespace engine {
namespace {

void FrameOf500Tweens(benchmark::State& state)
{
    Engine engine(BenchSettings());
    // Four tweens on each of 125 rects make the 500.
    for (int i = 0; i < 125; ++i) {
        const auto rect = SceneObject::Create("Moved", {}, TransformKind::Rect)->GetRectTransform();
        Tweens::Scale(rect, 2, 0.5f).With(Ease::OutBack).Forever(Looping::BackAndForth);
        Tweens::MoveAnchored(rect, Axes::Y(100), 0.7f).Forever();
        Tweens::RotateLocal(rect, {0, 0, 360}, 3).By().Forever();
        // DoNotOptimize keeps the compiler from dropping a callback whose value nobody uses.
        Tweens::Number(0, 1, 1, [](float value) { benchmark::DoNotOptimize(value); }).With(Ease::InSine).Forever();
    }
    for (auto _ : state)
        engine.Frame();
    state.SetLabel("goal 100 us");
}
BENCHMARK(FrameOf500Tweens)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace engine
