#include "client/spare/AspectScalers.h"
#include "client/spare/RectScalers.h"
#include "client/spare/SpareLayouts.h"
#include "client/ui/framework/layout/LayoutGroups.h"
#include "client/ui/framework/layout/RectMatchers.h"
#include "client/ui/framework/layout/RectTransformExtension.h"
#include "engine/base/Format.h"
#include "engine/controls/ScrollView.h"
#include "engine/device/Screen.h"
#include "engine/physics/FlatCollider.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Canvas.h"
#include "tests/client/ui/framework/WidgetTest.h"

namespace {

using namespace RectTransformExtension;
using Layouts = WidgetTest;

class Bursts : public WidgetTest {
protected:
    int Copies() const { return icon->Owner()->Parent()->ChildCount() - 1; }

    Ref<Transform> icon = Show<Graphic>(R"({"look": "Row", "children": [{"Image": "coin"}]})")->GetTransform();
    std::string story;
    Burst burst{.startPosition = {100, 100, 0},
                .count = 3,
                .onItemExplodeOut = [this] { story += "out "; },
                .onItemReachedTarget = [this] { story += "in "; },
                .onAnimationComplete = [this] { story += "done"; }};
};

TEST_F(Bursts, EveryCopyFliesOutAndInAndThenItIsDone)
{
    stage.Frame();
    TweenExplodeAndSeek(icon, burst);
    stage.Run(0.25);
    const Vector3 first = icon->Owner()->Parent()->Child(1)->GetTransform()->Position();
    EXPECT_LE(Distance(first, burst.startPosition), 100) << "the row around the icon leaves it alone";
    EXPECT_NE(first, icon->Owner()->Parent()->Child(2)->GetTransform()->Position());

    stage.Run(1);
    EXPECT_EQ(story, "out out out in in in done");
    EXPECT_EQ(Copies(), 0);
}

TEST_F(Bursts, OnASmallScreenTheyReachLessFar)
{
    icon->Owner()->Parent()->GetTransform()->SetLocalScale({0.5f, 0.5f, 1});
    stage.Frame();
    burst.explosionOffset = {0, 200};
    burst.radius = 0;
    TweenExplodeAndSeek(icon, burst);
    stage.Run(0.25);
    EXPECT_LE(Distance(icon->Owner()->Parent()->Child(1)->GetTransform()->Position(), burst.startPosition), 100.5f);
}

TEST_F(Bursts, WithoutCopiesItIsOnlyDone)
{
    burst.count = 0;
    TweenExplodeAndSeek(icon, burst);
    stage.Frame();
    EXPECT_EQ(story, "done");
}

TEST_F(Bursts, KilledEarlyItLeavesNoCopyAlsoInsideALargerSequence)
{
    for (const double seconds : {0.0, 0.1}) {
        const Sequence presentation = Tweens::NewSequence().Append(TweenExplodeAndSeek(icon, burst));
        stage.Run(seconds);
        EXPECT_EQ(Copies(), 3);
        presentation.Kill();
        EXPECT_EQ(Copies(), 0);
    }
    EXPECT_EQ(story, "");
}

TEST_F(Layouts, RectanglesAreMeasuredByTheirCorners)
{
    const Rect unit{{0, 0}, {1, 1}};
    EXPECT_EQ(GetClosestCornerToPoint(unit, unit.Center()), (Vector2{0, 0}));
    EXPECT_EQ(GetClosestCornerToPoint(unit, {2, 0.5f}), (Vector2{1, 0}));
    EXPECT_FLOAT_EQ(MeanDistanceTo(unit, {0, 0}), 0.5f);
    EXPECT_TRUE(IntersectsCircle(unit, {3, 0.5f}, 2));
    EXPECT_FALSE(IntersectsCircle(unit, {2.5f, 2.5f}, 2));

    const auto capsule = Show<CapsuleArea>(R"({"size": [200, 50], "CapsuleArea": {}})");
    FitToRectTransform(capsule, capsule->GetRectTransform());
    EXPECT_EQ(capsule->size, (Vector2{200, 50}));
    EXPECT_EQ(capsule->direction, CapsuleArea::Direction::Horizontal);
}

TEST_F(Layouts, AScrollTweenStopsAtTheEndOfTheContent)
{
    const auto list = Show<ScrollView>(R"({"name": "List", "size": 400, "ScrollView": {}, "children": [
        {"id": "content", "at": "TopAcross", "size": 1000, "children": [
          {"name": "Middle", "size": 100}, {"name": "Last", "at": "Bottom", "size": 100}]}]})");
    for (const auto& [item, end] : {std::pair{"List/content/Middle", 350}, {"List/content/Last", 600}}) {
        TweenScrollTo(list, Find(item), true, 0.2f, Ease::Linear, true);
        stage.Run(0.3);
        EXPECT_EQ(list->content->AnchoredPosition().y, end);
    }

    list->SetEnabled(false);
    list->content->SetSize(Axis::Vertical, 300);
    TweenScrollTo(list, Find("List/content/Last"), true, 0.2f, Ease::Linear, true).Complete();
    EXPECT_EQ(list->content->AnchoredPosition().y, 0) << "a content that fits has nowhere to go";
}

TEST_F(Layouts, AMatcherCoversItsAreaFromUnderAnotherScale)
{
    Show(R"({"name": "Areas", "at": "Fill", "SpecialRectTransformReference": {},
             "children": [{"name": "WITHOUT_XP", "at": "Fill", "inset": [0, 192, 0, 0]}]})");
    const auto matcher = Show<RectTransformMatcher>(
        R"({"scale": 0.5, "offset": [90, 40], "children": [{"SpecialRectTransformMatcher": "WITHOUT_XP"}]})");
    stage.Frame(2);
    EXPECT_EQ(GetWorldSpaceRect(matcher->GetRectTransform()), (Rect{{0, 0}, {1080, 1728}}));
}

TEST_F(Layouts, FittersFillTheirParentAtTheirOwnResolution)
{
    const struct {
        const char* fitter;
        Vector2 parent;
        Vector2 size;
        float scale;
    } cases[] = {
        {R"("RectTransformExpander": {"targetWidth": 1080, "targetHeight": 2000})", {1000, 1000}, {2000, 2000}, 0.5f},
        {R"("RectTransformExpander": {"targetWidth": 400, "targetHeight": 100})", {800, 400}, {400, 200}, 2},
        {R"("RectTransformExpander": {"targetWidth": 400, "targetHeight": 100})", {0, 400}, {100, 100}, 1},
        {R"("RectTransformResizer": {"targetSize": 100, "resizeDirection": "VERTICAL"})", {800, 400}, {200, 100}, 4},
        {R"("ConstantScalerToNormalScalerFitter": {"referenceResolution": [0, 960]})", {10, 10}, {540, 960}, 2},
        {R"("at": "Fill", "RectSizeLimiter": {"maxSize": [0, -50], "heightRelativeToParent": true})",
         {800, 400},
         {800, 350},
         1},
    };
    for (const auto& [fitter, parent, size, scale] : cases) {
        const auto room = Show(std::string(R"({"size": 1, "children": [{"size": 100, )") + fitter + "}]}");
        room->SetSizeDelta(parent);
        stage.Frame(2);
        EXPECT_EQ(room->Owner()->Child(0)->GetRectTransform()->Size(), size) << fitter;
        EXPECT_EQ(room->Owner()->Child(0)->GetTransform()->LocalScale().x, scale) << fitter;
    }
}

TEST_F(Layouts, AGridFillsItsCellsFromItsCornerAlongItsAxis)
{
    const struct {
        const char* settings;
        // Of the first and the last of seven, from the top left.
        Vector2 first, last;
        float height;
    } cases[] = {
        {R"("constraint": "Flexible")", {0, 0}, {0, 220}, 320},
        {R"("constraint": "FixedColumnCount", "constraintCount": 3, "startCorner": "LowerRight")",
         {220, 220},
         {220, 0},
         320},
        {R"("constraint": "FixedRowCount", "startAxis": "Vertical", "startCorner": "UpperRight")",
         {330, 0},
         {0, 0},
         210},
        {R"("constraint": "FixedColumnCount", "constraintCount": 0, "alignment": "Top")", {115, 0}, {115, 660}, 760},
    };
    for (const auto& [settings, first, last, height] : cases) {
        const auto grid = Show(std::string(R"({"size": 330, "SizeFitter": {"height": "Preferred"},
            "children": [{}, {}, {}, {}, {}, {}, {}], "vtGridLayoutGroup": {"spacing": [10, 10], )") +
                               settings + "}}");
        stage.Frame();
        const auto cornerOf = [&](int index) {
            return grid->Owner()->Child(index)->GetRectTransform()->AnchoredPosition() * Vector2{1, -1} -
                   Vector2{50, 50};
        };
        EXPECT_EQ(cornerOf(0), first) << settings;
        EXPECT_EQ(cornerOf(6), last) << settings;
        EXPECT_EQ(grid->Size().y, height) << settings;
    }
}

TEST_F(Layouts, AnArcEndsOneStepShortAndItsMirrorBeginsOpposite)
{
    for (const auto& [mirror, angles] : {std::pair{false, Vector3{-15, 55, 125}}, {true, Vector3{-15, 165, 270}}}) {
        const auto arc = Show<RadialLayout>(R"({"size": 400, "RadialLayout": {}, "children": [{}, {}, {}]})");
        arc->mirror = mirror;
        stage.Frame();
        for (int i = 0; i < 3; ++i)
            EXPECT_LT(
                Distance(arc->Owner()->Child(i)->GetTransform()->LocalPosition().XY(), Rotated({200, 0}, angles[i])),
                0.01f);
    }
}

TEST_F(Layouts, ATabletScalesByItsHeightAndATallPhoneByItsWidth)
{
    const Ref<SceneObject> root = Instantiate(Templates::Parse(R"({"look": "Canvas", "ConstantAspectCanvasScaler": {},
        "children": [{"ComponentScaler": {"scalerMultiplier": 2}}]})"));
    Screen::SetResolution(540, 1200);
    stage.Frame();
    EXPECT_FLOAT_EQ(root->GetComponent<Canvas>()->Scale(), 0.5f);
    EXPECT_EQ(root->Child(0)->GetTransform()->LocalScale().x, 1);

    Screen::SetResolution(2880, 3840);
    stage.Frame();
    EXPECT_FLOAT_EQ(root->GetComponent<Canvas>()->Scale(), 2);
    EXPECT_EQ(root->Child(0)->GetTransform()->LocalScale().x, 1.5f);
}

} // namespace
