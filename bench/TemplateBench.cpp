/*
 * Times the copying of a tree of 200 objects whose components refer to one another. The tree is
 * built once from widgets that hold a long string, plain values, a reference to the parent and a
 * list of references to the parts, so the copy meets each of these kinds. Clearing a copy away
 * happens while the timer is paused.
 */
#include "bench/BenchEngine.h"
#include "engine/assets/Templates.h"
#include "engine/core/RegisterClass.h"
#include "engine/math/Color.h"

#include <benchmark/benchmark.h>

namespace engine {
namespace {

struct Widget : Component {
    std::string label = "A text that is too long to lie inside its string";
    Color color;
    float weight = 1;
    Ref<Widget> parent;
    std::vector<Ref<SceneObject>> parts;
};

// Boost.Describe knows only the members named here, so a new one has to be added to this list.
BOOST_DESCRIBE_STRUCT(Widget, (Component), (label, color, weight, parent, parts))
REGISTER_CLASS(Widget);

// Each widget has up to five parts, and refers to them and to its parent.
Ref<SceneObject> TemplateOf(size_t objectCount)
{
    std::vector<Ref<Widget>> widgets;
    while (widgets.size() < objectCount) {
        const Ref<SceneObject> object = SceneObject::CreateDormant("Widget", TransformKind::Rect);
        const Ref<Widget> widget = object->AddComponent<Widget>();
        if (!widgets.empty()) {
            // The size is the index of the new widget: 1 to 5 go to widget 0, 6 goes to widget 1,
            // and 199 goes to widget 39. The first has no parent, and the check above keeps the
            // unsigned 0 - 1 from wrapping around.
            widget->parent = widgets[(widgets.size() - 1) / 5];
            widget->parent->parts.push_back(object);
            object->SetParent(widget->parent->Owner());
        }
        widgets.push_back(widget);
    }
    // The root, from which all the others hang. objectCount must be at least 1 for there to be
    // one.
    return widgets.front()->Owner();
}

void CopyOfTemplateOf200Objects(benchmark::State& state)
{
    Engine engine(BenchSettings());
    const Ref<SceneObject> model = TemplateOf(200);
    for (auto _ : state) {
        const Ref<SceneObject> copy = Instantiate(model);
        state.PauseTiming();
        // Otherwise the copies would pile up in the scene from one iteration to the next.
        copy->Destroy();
        engine.Frame();
        state.ResumeTiming();
    }
    state.SetLabel("goal 500 us");
}
BENCHMARK(CopyOfTemplateOf200Objects)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace engine
