/*
 * Checks how row and column groups share out their room, and when they do so again. A test opens a
 * canvas from JSON, lets a frame or an explicit rebuild run the layout, and then compares sizes
 * and positions, often through SpansIn. Objects are found by name in the live scene, so a Stage
 * has to exist before the canvas is opened. The expected numbers rest on children being 100 by 100
 * unless a group or an element gives them another size.
 */
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LineLayout.h"
#include "tests/engine/ui/Screens.h"
#include "tests/support/Stage.h"

namespace engine {
namespace {

// For each child its offset from the left or top, and its size.
using Spans = std::vector<std::pair<float, float>>;

// The child's rectangle is its local position plus the lower corner of its own rect, so anchors
// and pivot do not matter. As y grows upwards, the vertical offset is taken between the upper
// edges; a column therefore reads from 0 downwards just as a row does from 0 to the right.
Spans SpansIn(std::string_view path, Axis axis)
{
    const Ref<RectTransform> group = At<RectTransform>(path);
    Spans spans;
    for (const Ref<SceneObject>& object : group->Owner()->Children()) {
        const RectTransform& child = *object->GetRectTransform();
        const Rect rect{child.LocalPosition().XY() + child.GetRect().min, child.Size()};
        spans.emplace_back(axis == Axis::Horizontal ? rect.min.x - group->GetRect().min.x
                                                    : group->GetRect().Max().y - rect.Max().y,
                           rect.size[IndexOf(axis)]);
    }
    return spans;
}

// Its own size is 100.
std::string Child(int minimum, int preferred, int flexible)
{
    // Both axes get the same wish, so one text serves a row and a column alike. A -1 leaves a
    // value unset.
    const auto both = [](int value) { return "[" + std::to_string(value) + "," + std::to_string(value) + "]"; };
    return R"({"offset": [25, -25], "pivot": [0.25, 0.75], "LayoutElement": {"minimum": )" + both(minimum) +
           R"(, "preferred": )" + both(preferred) + R"(, "flexible": )" + both(flexible) + "}}";
}

TEST(Layout, RowsAndColumnsShareTheirRoom)
{
    const std::string control = R"("controlWidth": true, "controlHeight": true)";
    const std::string expand = R"("expandWidth": true, "expandHeight": true)";
    const std::string center = R"("alignment": "Center")";
    // The room is 600. In "same fraction" the minimums take 300 of it and the preferred sizes ask
    // for 900, so each child goes (600 - 300) / (900 - 300), or half, of the way: 100 + 100 = 200
    // and 200 + 200 = 400. In "weights" the 400 beyond the preferred sizes are split 1 to 3, which
    // gives 100 + 100 and 100 + 300.
    const struct {
        const char* name;
        std::string settings;
        std::string children;
        // With padding and spacing, 600 - 35 - 10 = 555 are left for wishes of 1000, hence 55.5
        // and 499.5, the second from 5 + 55.5 + 10 = 70.5. Children that keep their own size are
        // centred as a block, at (600 - 220) / 2 = 190; expanded, each is centred in its half of
        // 300, at 100 and 400, whatever its weight.
        Spans along;
        // Across, children do not compete. A controlled child gets its preferred size, or the
        // whole inner size if it is flexible or expanded, and no more than the inner size even if
        // its minimum is larger: 700 yields 600, and 900 becomes 565 inside the padding.
        Spans across;
    } cases[] = {
        {"preferred",
         control,
         Child(0, 100, -1) + "," + Child(0, 200, -1),
         {{0, 100}, {100, 200}},
         {{0, 100}, {0, 200}}},
        {"same fraction",
         control,
         Child(100, 300, -1) + "," + Child(200, 600, 5),
         {{0, 200}, {200, 400}},
         {{0, 300}, {0, 600}}},
        {"never below the minimum, across at most the inner size",
         control,
         Child(700, 0, -1) + "," + Child(50, 90, -1),
         {{0, 700}, {700, 50}},
         {{0, 600}, {0, 90}}},
        {"weights", control, Child(0, 100, 1) + "," + Child(0, 100, 3), {{0, 200}, {200, 400}}, {{0, 600}, {0, 600}}},
        {"expansion counts as 1",
         control + "," + expand,
         Child(0, 100, -1) + "," + Child(0, 100, 3),
         {{0, 200}, {200, 400}},
         {{0, 600}, {0, 600}}},
        {"own size",
         center + R"(, "spacing": 20)",
         Child(0, 300, 1) + "," + Child(0, 5, 1),
         {{190, 100}, {310, 100}},
         {{250, 100}, {250, 100}}},
        {"own size, expanded",
         center + "," + expand,
         Child(0, 300, 9) + "," + Child(0, 5, 1),
         {{100, 100}, {400, 100}},
         {{250, 100}, {250, 100}}},
        {"padding",
         control + R"(, "alignment": "BottomRight", "spacing": 10,
                                 "padding": {"left": 5, "top": 5, "right": 30, "bottom": 30})",
         Child(0, 100, -1) + "," + Child(0, 900, -1),
         {{5, 55.5f}, {70.5f, 499.5f}},
         {{470, 100}, {5, 565}}},
    };
    for (const auto& c : cases) {
        for (const bool isRow : {true, false}) {
            SCOPED_TRACE(std::string(c.name) + (isRow ? ", row" : ", column"));
            Stage stage;
            OpenCanvas(R"({"name": "Line", "size": 600, ")" + std::string(isRow ? "RowLayout" : "ColumnLayout") +
                       "\": {" + c.settings + R"(}, "children": [)" + c.children + "]}");
            stage.Frame();
            EXPECT_EQ(SpansIn("Line", Axis::Horizontal), isRow ? c.along : c.across);
            EXPECT_EQ(SpansIn("Line", Axis::Vertical), isRow ? c.across : c.along);
        }
    }
}

// With the pivot at the top, the list grows downwards when the fitter changes its height. Three
// rows of 100 and two gaps of 10 give 320.
constexpr const char* kList = R"({"name": "List", "offset": [0, -50], "pivot": [0.5, 1],
    "ColumnLayout": {"spacing": 10}, "SizeFitter": {"height": "Preferred"},
    "children": [{"name": "A"}, {"name": "B", "LayoutElement": {}}, {"name": "C"}]})";

TEST(Layout, InactiveIgnoredAndDyingChildrenDoNotCount)
{
    const std::function<void(SceneObject&)> changes[] = {
        [](SceneObject& row) { row.SetActive(false); },
        [](SceneObject& row) { row.GetComponent<LayoutElement>()->SetIgnored(true); },
        [](SceneObject& row) { row.Destroy(); },
    };
    for (const auto& change : changes) {
        Stage stage;
        OpenCanvas(kList);
        stage.Frame();
        ASSERT_EQ(At<RectTransform>("List")->Size().y, 320);
        change(*Scenes::FindObject("B"));
        // This runs the layout without a whole frame, so a destroyed row must be left out while it
        // is still waiting to go. Two rows and one gap make 210, and the centre of C moves to 100
        // + 10 + 50 = 160 below the top.
        Canvas::UpdateAll();
        EXPECT_EQ(At<RectTransform>("List")->Size().y, 210);
        EXPECT_EQ(At<RectTransform>("C")->AnchoredPosition().y, -160);
    }
}

TEST(Layout, ANewRowHasItsPlaceAfterTheFrameOrARebuild)
{
    Stage stage;
    OpenCanvas(kList);
    const auto addRow = [] {
        return SceneObject::Create("Row", Scenes::FindObject("List"), TransformKind::Rect)->GetRectTransform();
    };
    // Creation alone does not place a row. The frame then puts the fourth at 3 * 110 + 50 = 380
    // below the top.
    const Ref<RectTransform> fourth = addRow();
    EXPECT_EQ(fourth->AnchoredPosition().y, 0);
    stage.Frame();
    EXPECT_EQ(fourth->AnchoredPosition().y, -380);

    const Ref<RectTransform> fifth = addRow();
    // RebuildNow places the fifth at once, at 4 * 110 + 50 = 490, with no frame in between.
    Layout::RebuildNow(At<RectTransform>("List"));
    EXPECT_EQ(fifth->AnchoredPosition().y, -490);
}

TEST(Layout, RowsStayWhereCodePutsThemUntilTheGroupIsMarked)
{
    Stage stage;
    OpenCanvas(kList);
    stage.Frame();
    const Ref<ColumnLayout> column = At<ColumnLayout>("List");
    const Ref<RectTransform> row = At<RectTransform>("A");
    // The column does not control sizes here, so width and height are not among the things it
    // drives.
    EXPECT_EQ(column->Drives(*row), Driven::Anchors | Driven::X | Driven::Y);

    row->SetAnchoredPosition({0, 7});
    // The list already has a spacing of 10. Setting an equal value does not mark the group, so the
    // row stays at 7.
    column->SetSpacing(10);
    stage.Frame();
    EXPECT_EQ(row->AnchoredPosition().y, 7);

    // Switching the group off and on marks it, and the next frame puts the first row back to half
    // its height below the top.
    column->Owner()->SetActive(false);
    column->Owner()->SetActive(true);
    stage.Frame();
    EXPECT_EQ(row->AnchoredPosition().y, -50);

    column->SetEnabled(false);
    EXPECT_EQ(column->Drives(*row), Driven::Nothing);
    row->SetAnchoredPosition({0, 7});
    // The new order would move the rows of a working group, but a disabled one leaves them alone.
    At<Transform>("C")->Owner()->MoveToFirst();
    stage.Frame();
    EXPECT_EQ(row->AnchoredPosition().y, 7);
}

// Like a wrapped text: the narrower it is, the higher.
struct FixedArea : Component, LayoutSource {
    // The height follows from the current width, so it is right only if widths are set before
    // heights are asked for.
    SizeWish Wish(Axis axis) const override
    {
        return {.preferred = axis == Axis::Horizontal ? 1000 : 12000 / GetRectTransform()->Size().x};
    }
};

// Box makes Words 400 wide, so its height becomes 12000 / 400 = 30, which passes up through the
// fitter of Box to Page: 30 + 50 = 80. Meanwhile Frame's width of 300 passes down to Inner, whose
// two children get 150 each.
TEST(Layout, NestedGroupsSettleInOneFrame)
{
    Stage stage;
    OpenCanvas(
        R"({"name": "Page", "ColumnLayout": {}, "SizeFitter": {"height": "Preferred"},
        "children": [
            {"name": "Box", "size": [400, 1], "children": [{"name": "Words"}],
             "ColumnLayout": {"controlWidth": true, "controlHeight": true},
                            "SizeFitter": {"height": "Preferred"}},
            {"name": "Frame", "LayoutElement": {"preferred": [300, 50]},
                                             "SizeFitter": {"width": "Preferred", "height": "Preferred"},
             "children": [{"name": "Inner", "at": "Fill",
                           "RowLayout": {"controlWidth": true, "expandWidth": true},
                           "children": [{}, {}]}]}]})");
    Scenes::FindObject("Words")->AddComponent<FixedArea>();
    stage.Frame();
    EXPECT_EQ(SpansIn("Page", Axis::Vertical), (Spans{{0, 30}, {30, 50}}));
    EXPECT_EQ(At<RectTransform>("Page")->Size().y, 80);
    EXPECT_EQ(SpansIn("Inner", Axis::Horizontal), (Spans{{0, 150}, {150, 150}}));

    // A new wish of Frame has to reach the group inside it by the next frame: 500 / 2 = 250.
    At<LayoutElement>("Frame")->SetPreferredSize({500, 50});
    stage.Frame();
    EXPECT_EQ(SpansIn("Inner", Axis::Horizontal), (Spans{{0, 250}, {250, 250}}));
}

TEST(Layout, AnElementOverridesOnlyWhatItSets)
{
    Stage stage;
    OpenCanvas(R"({"name": "Words", "LayoutElement": {"minimum": [5, 500], "preferred": [40, -1]}})");
    const Ref<SceneObject> words = Scenes::FindObject("Words");
    words->AddComponent<FixedArea>();
    EXPECT_EQ(Layout::WishOf(*words, Axis::Horizontal).preferred, 40);
    // The element leaves the preferred height unset, so the 12000 / 100 = 120 of FixedArea counts,
    // raised to the minimum of 500. Once the minimum is unset too, 120 remains.
    EXPECT_EQ(Layout::WishOf(*words, Axis::Vertical).preferred, 500);
    At<LayoutElement>("Words")->SetMinimumSize({-1, -1});
    EXPECT_EQ(Layout::WishOf(*words, Axis::Vertical).preferred, 120);
}

// The row gives Limited half of its 100; Limited then narrows itself to 30 around its centre and
// spans 10 to 40. If that change marked the row again, the two would undo each other's work frame
// after frame.
TEST(Layout, AControllerThatUndoesItsGroupsWorkRunsOnceAndItsErrorStopsNoOther)
{
    struct Limiter : LayoutBehaviour, LayoutController {
        void Place(Axis axis) override
        {
            // Counted before the throw, so the failing pass is included: one pass for each axis,
            // and none in the two later frames.
            ++passes;
            if (axis == Axis::Vertical)
                throw Error("No height");
            GetRectTransform()->SetSize(axis, 30);
        }
        int passes = 0;
    };
    Stage stage;
    OpenCanvas(R"({"name": "Row", "children": [{"name": "Limited"}, {}],
        "RowLayout": {"controlWidth": true, "expandWidth": true}})");
    const Ref<Limiter> limiter = Scenes::FindObject("Limited")->AddComponent<Limiter>();
    stage.Frame(3);
    EXPECT_EQ(limiter->passes, 2);
    EXPECT_EQ(stage.TakeErrors().size(), 1u);
    EXPECT_EQ(SpansIn("Row", Axis::Horizontal), (Spans{{10, 30}, {50, 50}}));
}

TEST(Layout, AChildThatIsResizedMovesItsNeighbours)
{
    Stage stage;
    OpenCanvas(R"({"name": "Row", "RowLayout": {}, "children": [
        {"name": "Spacer", "at": "Center"}, {"at": "Center"}]})");
    stage.Frame();
    // This resize comes from outside the layout, so unlike the Limiter's it does mark the row, and
    // the neighbour moves from 100 to 30.
    At<RectTransform>("Spacer")->SetSize(Axis::Horizontal, 30);
    stage.Frame();
    EXPECT_EQ(SpansIn("Row", Axis::Horizontal), (Spans{{0, 30}, {30, 100}}));
}

} // namespace
} // namespace engine
