/*
 * Gathers the objects whose layout has changed and rebuilds them from their outermost groups. Mark
 * appends to a list held by the CanvasStep service; RebuildMarked takes that list in rounds,
 * reduces the marks to their roots and rebuilds each root. A rebuild finishes the horizontal axis
 * before it begins the vertical one, and runs Measure and then Place for each. Both passes descend
 * through the same child filter. WishOf merges what the sources of one object ask for into a
 * single wish.
 */
#include "engine/ui/Layout.h"

#include "engine/base/Log.h"
#include "engine/core/Engine.h"
#include "engine/ui/CanvasStep.h"
#include "engine/ui/EnabledComponents.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/SizeFitter.h"

#include <algorithm>
#include <limits>
#include <tuple>
#include <utility>

namespace engine {

namespace {

// Layouts that keep marking each other go on in the next frame.
constexpr int kMostRounds = 16;

// Without an enabled group on the object nothing is visited. Both passes end there, and a layout
// further down needs a mark that leads to a root of its own.
template<class Visit>
void ForEachChildOfGroup(const SceneObject& object, Visit visit)
{
    if (!FirstEnabled<LayoutGroup>(object))
        return;
    // By index, because the notice of a new size may add or remove children.
    for (size_t i = 0; i < object.ChildList().size(); ++i)
        if (const SceneObject& child = *object.ChildList()[i]; child.IsActiveSelf() && child.GetRectTransform())
            visit(child);
}

void Measure(const SceneObject& object, Axis axis)
{
    // The children come first, because the wish of a group is built from theirs.
    ForEachChildOfGroup(object, [&](const SceneObject& child) { Measure(child, axis); });
    ForEachEnabled<LayoutSource>(object, [&](LayoutSource& source) { Guard([&] { source.Measure(axis); }, &object); });
    // Already here, so that a group which goes by its children's own sizes is right after one rebuild.
    if (SizeFitter* fitter = FirstEnabled<SizeFitter>(object))
        fitter->Place(axis);
}

void Place(const SceneObject& object, Axis axis)
{
    // First the controllers that size the object itself, then the groups. A group shares out the
    // size of its rectangle, so in the other order it would use the size from before the fitting.
    for (const bool groups : {false, true}) {
        ForEachEnabled<LayoutController>(object, [&](LayoutController& controller) {
            if (controller.PlacesChildren() == groups)
                Guard([&] { controller.Place(axis); }, &object);
        });
    }
    // The children come last, since they share out the size that the group has just given them.
    ForEachChildOfGroup(object, [&](const SceneObject& child) { Place(child, axis); });
}

// Where a rebuild for the object starts; null when no layout concerns it.
SceneObject* RootOf(const Ref<SceneObject>& marked)
{
    SceneObject* root = marked.Get();
    if (!root || !root->IsActiveInHierarchy() || root->IsBeingDestroyed() || !root->GetRectTransform())
        return nullptr;
    // A changed child can alter the wish of each group above it, so the climb goes on while the
    // parent has an enabled group. For a text in a row in a column it ends at the object of the
    // column.
    while (root->Parent() && root->Parent()->GetRectTransform() && FirstEnabled<LayoutGroup>(*root->Parent()))
        root = root->Parent().Get();
    return FirstEnabled<LayoutController>(*root) ? root : nullptr;
}

// An object without a parent has depth 0, its children 1.
int DepthOf(const SceneObject& object)
{
    return object.Parent() ? DepthOf(*object.Parent()) + 1 : 0;
}

// Each once, the outer ones first: they may resize the inner ones.
std::vector<Ref<SceneObject>> RootsOf(const std::vector<Ref<SceneObject>>& marked)
{
    std::vector<std::tuple<int, int32_t, SceneObject*>> sorted;
    // The test against the last entry skips repeats that follow each other. The marks A, B, A
    // still give three entries; sorting brings the two of A together, and the loop below drops
    // one.
    for (const Ref<SceneObject>& object : marked)
        if (SceneObject* root = RootOf(object); root && (sorted.empty() || std::get<2>(sorted.back()) != root))
            sorted.emplace_back(DepthOf(*root), root->InstanceId(), root);
    std::ranges::sort(sorted);

    std::vector<Ref<SceneObject>> roots;
    for (const auto& [depth, id, root] : sorted)
        if (roots.empty() || roots.back() != root)
            roots.push_back(root);
    return roots;
}

void Rebuild(const SceneObject& root)
{
    std::vector<Ref<SceneObject>>& marked = Service<CanvasStep>().markedLayouts;
    // Marks that were in the list before this rebuild are kept, as they may belong to other roots.
    const size_t markedBefore = marked.size();
    for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
        Measure(root, axis);
        Place(root, axis);
    }

    // Whatever it resized has marked it again.
    const auto added = marked.begin() + std::min(markedBefore, marked.size());
    // With 3 marks before and 5 after, the last two are tested. Those that lead to this root are
    // dropped, or it would be rebuilt in each round; those with another root stay for the next
    // one.
    const auto settled = [&](const Ref<SceneObject>& object) { return RootOf(object) == &root; };
    marked.erase(std::remove_if(added, marked.end(), settled), marked.end());
}

} // namespace

// An object may enter the list several times, as RootsOf removes the repeats.
void Layout::Mark(const Component& onObject)
{
    const Ref<SceneObject> object = onObject.Owner();
    if (object && object->IsActiveInHierarchy())
        Service<CanvasStep>().markedLayouts.push_back(object);
}

void Layout::RebuildNow(Ref<RectTransform> rect)
{
    // The object is taken as the root without the climb of RootOf, so marks that lead to a group
    // above it stay in the list.
    if (rect->Owner()->IsActiveInHierarchy())
        Rebuild(*rect->Owner());
}

void Layout::RebuildMarked()
{
    CanvasStep& step = Service<CanvasStep>();
    // A call from within a rebuild returns at once. The marks made until then are left to the
    // rounds of the outer call.
    if (std::exchange(step.isLayingOut, true))
        return;
    // The exchange empties the list before the first rebuild, so new marks gather for the next
    // round. Each root is tested again, since an earlier rebuild of the round may have removed it
    // or switched it off.
    for (int round = 0; round < kMostRounds && !step.markedLayouts.empty(); ++round)
        for (const Ref<SceneObject>& root : RootsOf(std::exchange(step.markedLayouts, {})))
            if (root && root->IsActiveInHierarchy())
                Guard([&] { Rebuild(*root); }, root.Get());
    step.isLayingOut = false;
}

SizeWish Layout::WishOf(const SceneObject& object, Axis axis)
{
    // The three parts are chosen independently, so each may come from a different source.
    static constexpr std::array kParts{&SizeWish::minimum, &SizeWish::preferred, &SizeWish::flexible};
    using Bid = std::pair<int, float>;

    std::array<Bid, kParts.size()> best;
    // A part for which no source bids keeps this 0, so the result holds no negative value.
    best.fill({std::numeric_limits<int>::min(), 0});
    // Pairs compare by priority and then by value. Preferred sizes of 80 and 120 at priority 0
    // give 120, but a 50 at priority 1 beats both.
    ForEachEnabled<LayoutSource>(object, [&](const LayoutSource& source) {
        const SizeWish wish = source.Wish(axis);
        for (size_t i = 0; i < kParts.size(); ++i)
            if (wish.*kParts[i] >= 0)
                best[i] = std::max(best[i], Bid(source.LayoutPriority(), wish.*kParts[i]));
    });
    // The minimum may come from another source than the preferred size: 60 and 50 give a preferred
    // size of 60.
    return {best[0].second, std::max(best[0].second, best[1].second), best[2].second};
}

} // namespace engine
