/*
 * Measures a frame of scrolling through a list that reuses its rows, at 100 and at 10,000 entries,
 * which should cost the same. The list asks OnFill to fill a row for an index, and the handler
 * counts the request and sets four texts. Each iteration then moves the content by one step and
 * runs a frame.
 */
#include "bench/BenchEngine.h"
#include "client/ui/framework/lists/DynamicScrollView.h"
#include "engine/assets/Instantiate.h"
#include "engine/assets/Templates.h"
#include "engine/base/Format.h"
#include "engine/controls/ScrollView.h"
#include "engine/text/Text.h"

#include <benchmark/benchmark.h>

namespace {

constexpr auto kRanking = R"({"look": "Canvas", "children": [
    {"template": "RecyclingList", "#content": {"children": [{"template": "ListRow"}]}}]})";

// A fast swipe, down the list and up again: a new row in every second frame.
void FrameOfScrollingAListOfRows(benchmark::State& state)
{
    Engine engine(BenchSettings());
    const auto list = Instantiate(Templates::Parse(kRanking))->GetComponentInChildren<DynamicScrollView>();
    // Shown divided by the iterations, so as rows per frame. Rows filled before the loop are in
    // the sum too.
    benchmark::Counter& rows = state.counters["new rows"] = {0, benchmark::Counter::kAvgIterations};
    // Set before InitData and the first frame, so that the first rows are filled as well.
    list->OnFill = [&](int index, Ref<SceneObject> row) {
        ++rows.value;
        // The remainder keeps every text at three digits, whatever the length of the list: 7 gives
        // 007 and 1234 gives 234.
        for (const char* part : {"plate/label", "title", "detail", "scoreChip/score"})
            row->FindChild(part)->GetComponent<Text>()->SetText(Format("{0:000}", index % 1000));
    };
    list->InitData(static_cast<int>(state.range(0)));
    engine.Frame();

    const Ref<RectTransform> content = list->GetComponent<ScrollView>()->content;
    // The sizes are read after a frame has laid the list out. With content 8000 high and 1000 of
    // it visible, end is 7000.
    const float end = content->Size().y - list->GetRectTransform()->Size().y;
    float step = 65;
    for (auto _ : state) {
        const float next = content->AnchoredPosition().y + step;
        // Turns before it would overshoot: at 6970 of 7000 the next stop would be 7035, so the
        // step becomes -65 and the list goes to 6905.
        if (next < 0 || next > end)
            step = -step;
        content->SetAnchoredPosition(content->AnchoredPosition() + Vector2{0, step});
        engine.Frame();
    }
    state.SetLabel("goal: the same for both");
}
BENCHMARK(FrameOfScrollingAListOfRows)->Arg(100)->Arg(10'000)->Unit(benchmark::kMicrosecond);

} // namespace
