/*
 * Checks how objects and components of a scene are found, ordered, destroyed and moved. Tagged
 * builds trees of objects that carry a Tag, and Labels joins the names found into one string, so
 * that the content and the order of a search are checked together. Destruction is watched from
 * outside, through references that turn false once it has been carried out.
 */
#include "engine/base/Error.h"
#include "engine/core/Scene.h"
#include "tests/engine/core/Probe.h"
#include "tests/support/Stage.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// Not derived from Component, so the searches below have to find a component by an interface it
// also implements.
struct Named {
    virtual ~Named() = default;
    virtual std::string Label() const = 0;
};

struct Tag : Component, Named {
    std::string Label() const override { return Name(); }
};

std::string Labels(const std::vector<Ref<Named>>& found)
{
    std::string labels;
    for (const Ref<Named>& named : found)
        labels += named->Label();
    return labels;
}

Ref<SceneObject> Tagged(const std::string& name, Ref<SceneObject> parent = {})
{
    const Ref<SceneObject> object = SceneObject::Create(name, parent);
    object->AddComponent<Tag>();
    return object;
}

TEST(SceneObject, ReferencesHoldUntilTheDestructionIsCarriedOut)
{
    const struct {
        const char* way;
        void (*destroy)(Object&);
        bool aliveAfterTheCall;
        bool aliveInLateUpdate;
        bool aliveAfterTheFrame;
    } cases[] = {
        {"marked", [](Object& object) { object.Destroy(); }, true, true, false},
        {"at once", [](Object& object) { object.DestroyNow(); }, false, false, false},
        {"later", [](Object& object) { object.DestroyAfter(0.5f); }, true, true, true},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.way);
        Trace trace;
        Stage stage;
        const Ref<SceneObject> parent = Tagged("p");
        // Refers to a component of the child, so it shows that destroying the parent reaches down
        // the branch.
        const Ref<Named> inside = Tagged("c", parent)->GetComponent<Named>();
        bool aliveInLateUpdate = false;
        stage.Add<Probe>(trace)->during["late"] = [&] { aliveInLateUpdate = bool(inside); };

        row.destroy(*parent);
        EXPECT_EQ(bool(inside), row.aliveAfterTheCall);
        stage.Frame();
        EXPECT_EQ(aliveInLateUpdate, row.aliveInLateUpdate);
        EXPECT_EQ(bool(inside), row.aliveAfterTheFrame);
        // Half a second more lets the delayed destruction come due, after which the three ways end
        // alike.
        stage.Run(0.5);
        EXPECT_FALSE(parent);
        EXPECT_THROW(inside->Label(), MissingReferenceError);
    }
}

TEST(SceneObject, AListEmptiedAndRefilledInOneCallHasItsNewRowsFromZero)
{
    Stage stage;
    const Ref<SceneObject> list = SceneObject::Create("list");
    const Ref<SceneObject> old = Tagged("a", list);
    Tagged("b", list);

    for (const Ref<SceneObject>& row : list->Children())
        row->Destroy();
    const Ref<SceneObject> fresh = Tagged("a", list);
    Tagged("c", list);

    // No frame has run since the old rows were marked, yet they no longer count: two rows are
    // left, and "a" finds the new one.
    EXPECT_EQ(list->ChildCount(), 2);
    EXPECT_EQ(fresh->SiblingIndex(), 0);
    EXPECT_EQ(list->FindChild("a"), fresh);
    EXPECT_EQ(Labels(list->GetComponentsInChildren<Named>()), "ac");
    EXPECT_THROW(list->Child(2), LookupError);

    // Until a frame is run, the marked row keeps its parent and still follows its active state.
    EXPECT_EQ(old->Parent(), list);
    list->SetActive(false);
    EXPECT_FALSE(old->IsActiveInHierarchy());
}

TEST(SceneObject, SearchesGoInTreeOrderAndSkipTheInactive)
{
    Stage stage;
    const Ref<SceneObject> a = Tagged("a");
    const Ref<SceneObject> b = Tagged("b", a);
    const Ref<SceneObject> c = Tagged("c", b);
    const Ref<SceneObject> d = Tagged("d", a);
    EXPECT_EQ(Labels(a->GetComponentsInChildren<Named>()), "abcd");
    EXPECT_EQ(Labels(c->GetComponentsInParents<Named>()), "cba");
    EXPECT_EQ(Scenes::FindObject("b/c"), c);

    d->MoveToFirst();
    b->SetActive(false);
    EXPECT_EQ(Labels(a->GetComponentsInChildren<Named>()), "ad");
    EXPECT_EQ(Labels(a->GetComponentsInChildren<Named>(Inactive::Include)), "adbc");
    // The starting object is inactive through its parent, so the search upwards passes both and
    // ends at the root.
    EXPECT_EQ(c->GetComponentInParents<Named>()->Label(), "a");
    EXPECT_EQ(a->FindChild("b/c"), c);
    EXPECT_FALSE(Scenes::FindObject("c"));
}

TEST(SceneObject, ADestroyedComponentLeavesItsObject)
{
    Stage stage;
    const Ref<SceneObject> object = Tagged("a");
    const Ref<Tag> first = object->GetComponent<Tag>();
    first->Destroy();
    // The first tag is marked but not yet gone, and must not be returned as the existing one.
    const Ref<Tag> second = object->GetOrAddComponent<Tag>();
    stage.Frame();
    EXPECT_FALSE(first);
    EXPECT_EQ(object->GetComponents<Tag>(), std::vector{second});
}

TEST(SceneObject, CannotBecomeItsOwnDescendant)
{
    Stage stage;
    const Ref<SceneObject> a = SceneObject::Create("a");
    EXPECT_THROW(a->SetParent(SceneObject::Create("b", a)), ArgumentError);
    EXPECT_EQ(a->FindChild("b")->Path(), "a/b");
}

} // namespace
} // namespace engine
