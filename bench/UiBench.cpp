/*
 * Measures what a screen of about 300 sliced images costs: once for the frame that first lays it
 * out, and once for a frame in which nothing has changed. Both benchmarks build the same screen
 * through OpenScreen, which nests AddLine and AddPanel, so their times can be compared.
 */
#include "bench/BenchEngine.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/Image.h"
#include "engine/ui/LineLayout.h"
#include "engine/ui/SizeFitter.h"

#include <benchmark/benchmark.h>

namespace engine {
namespace {

Ref<SceneObject> AddPanel(Ref<SceneObject> parent, Ref<Sprite> sprite)
{
    const Ref<Image> image = SceneObject::Create("Panel", parent, TransformKind::Rect)->AddComponent<Image>();
    image->SetSprite(sprite);
    image->SetType(ImageType::Sliced);
    return image->Owner();
}

// `Line` must derive from LineLayout, since the new component is held as one. The line is a panel
// too, so it draws an image of its own.
template<class Line>
Ref<SceneObject> AddLine(Ref<SceneObject> parent, Ref<Sprite> sprite)
{
    const Ref<LineLayout> line = AddPanel(parent, sprite)->AddComponent<Line>();
    for (const Axis axis : {Axis::Horizontal, Axis::Vertical})
        line->SetControls(axis, true);
    line->SetExpands(Axis::Horizontal, true);
    return line->Owner();
}

// A list of 50 rows with 5 cells each, all of them sliced images.
Ref<SceneObject> OpenScreen()
{
    const Ref<Sprite> sprite = CreateAsset<Sprite>(CreateAsset<Texture>(32, 32));
    sprite->border = {8, 8, 8, 8};
    const Ref<SceneObject> screen = SceneObject::Create("Screen", {}, TransformKind::Rect);
    screen->AddComponent<Canvas>();
    screen->AddComponent<CanvasScaler>();
    const Ref<SceneObject> list = AddLine<ColumnLayout>(screen, sprite);
    list->AddComponent<SizeFitter>()->SetFit(Axis::Vertical, Fit::Preferred);
    // 50 rows and 250 cells make the 300; the list's own panel comes on top.
    for (int i = 0; i < 50; ++i) {
        const Ref<SceneObject> row = AddLine<RowLayout>(list, sprite);
        for (int cell = 0; cell < 5; ++cell)
            AddPanel(row, sprite);
    }
    return screen;
}

void FirstLayoutAndMeshOf300Elements(benchmark::State& state)
{
    Engine engine(BenchSettings());
    Ref<SceneObject> screen;
    for (auto _ : state) {
        // Only the last Frame is timed. Tearing down the old screen, the frame after it and the
        // building of the new one run with the clock stopped. In the first pass there is no screen
        // to destroy yet.
        state.PauseTiming();
        if (screen)
            screen->DestroyNow();
        engine.Frame();
        screen = OpenScreen();
        state.ResumeTiming();
        engine.Frame();
    }
    state.SetLabel("goal 2000 us");
}
BENCHMARK(FirstLayoutAndMeshOf300Elements)->Unit(benchmark::kMicrosecond);

void UnchangedFrameOf300Elements(benchmark::State& state)
{
    Engine engine(BenchSettings());
    OpenScreen();
    // The first layout is done here, so that the loop sees only unchanged frames.
    engine.Frame();
    for (auto _ : state)
        engine.Frame();
    state.SetLabel("goal 50 us");
}
BENCHMARK(UnchangedFrameOf300Elements)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace engine
