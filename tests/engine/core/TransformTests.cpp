/*
 * Checks world and local values of nested transforms against fixed numbers, right after the calls
 * that change a parent and without running a frame.
 */
#include "engine/core/RectTransform.h"
#include "tests/engine/math/Near.h"
#include "tests/support/Stage.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Transform, ChildrenFollowTheirParentAndMayKeepTheirPlaceInTheWorld)
{
    Stage stage;
    const Ref<Transform> parent = SceneObject::Create("parent")->GetTransform();
    const Ref<Transform> child = SceneObject::Create("child", parent->Owner())->GetTransform();
    child->SetLocalPosition({0, 0, 1});
    EXPECT_THAT(child->Position(), IsNear(Vector3{0, 0, 1}));

    parent->SetPosition({10, 0, 0});
    parent->SetLocalScale({2, 2, 2});
    parent->LookAt({20, 0, 0});
    // Looking along +x turns the parent's z axis to world x, so the child lies at 10 + 2 * 1 = 12.
    EXPECT_THAT(child->Position(), IsNear(Vector3{12, 0, 0}));
    EXPECT_THAT(child->PointToLocal({14, 0, 0}), IsNear(Vector3{0, 0, 1}));

    child->Owner()->SetParent(nullptr);
    EXPECT_THAT(child->LocalPosition(), IsNear(Vector3{12, 0, 0}));
    EXPECT_THAT(child->LocalScale(), IsNear(Vector3{2, 2, 2}));
    EXPECT_THAT(child->Forward(), IsNear(Vector3{1, 0, 0}));

    child->Owner()->SetParent(parent->Owner(), Placement::KeepLocal);
    // The local x of 12 is scaled to 24 and points along world -z in the turned parent.
    EXPECT_THAT(child->Position(), IsNear(Vector3{10, 0, -24}));
}

struct ResizeCounter : Component {
    void OnRectResized() override { ++count; }

    int count = 0;
};

TEST(RectTransform, ItsValuesAreRightInTheCallThatChangesAnAncestor)
{
    Stage stage;
    const Ref<RectTransform> screen = SceneObject::Create("screen", {}, TransformKind::Rect)->GetRectTransform();
    const Ref<RectTransform> bar = SceneObject::Create("bar", screen->Owner(), TransformKind::Rect)->GetRectTransform();
    screen->SetPivot({0, 0});
    bar->SetValues({.anchorMin = {0, 1}, .anchorMax = {1, 1}, .pivot = {0.5f, 1}});
    bar->SetOffsets({10, -60}, {-30, -10});
    const Ref<ResizeCounter> resizes = bar->Owner()->AddComponent<ResizeCounter>();

    screen->SetSizeDelta({1000, 2000});
    // The bar hangs on the top edge: 0 + 10 and 2000 - 60 for this corner, 1000 - 30 and 2000 - 10
    // for the opposite one.
    EXPECT_THAT(bar->WorldCorners()[0], IsNear(Vector3{10, 1940, 0}));
    EXPECT_THAT(bar->WorldCorners()[2], IsNear(Vector3{970, 1990, 0}));
    EXPECT_EQ(resizes->count, 1);

    bar->SetPosition({500, 1000, 0});
    // The anchors and the pivot give (500, 2000) as the reference point; a move leaves the size
    // alone, so no resize is counted.
    EXPECT_EQ(bar->AnchoredPosition(), (Vector2{0, -1000}));
    EXPECT_EQ(resizes->count, 1);

    bar->SetSize(Axis::Horizontal, 400);
    // The width is stored relative to the 1000 between the anchors: 400 - 1000 = -600.
    EXPECT_EQ(bar->SizeDelta(), (Vector2{-600, 50}));
}

} // namespace
} // namespace engine
