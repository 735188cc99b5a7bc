#include "client/spare/ScrollAids.h"
#include "client/ui/framework/lists/DynamicFillTemplatePool.h"
#include "client/ui/framework/lists/DynamicScrollView.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/lists/ScrollHelpers.h"
#include "client/ui/framework/texts/FormattedIntText.h"
#include "engine/controls/PageSnap.h"
#include "engine/controls/Toggle.h"
#include "engine/math/RandomGenerator.h"
#include "tests/client/ui/framework/WidgetTest.h"

#include <numeric>

namespace {

using Numbers = std::vector<int>;

class RecyclingList : public WidgetTest {
protected:
    // Five lines of 100 show, in either direction.
    void Open(int count, bool vertical = true, int perLine = 1)
    {
        list = Show<DynamicScrollView>(R"({"name": "List", "template": "RecyclingList", "at": "Center", "size": 500,
            "DynamicScrollView": {"leftPadding": 0, "topPadding": 0, "bottomPadding": 0},
            "#content": {"children": [{"size": 90}]}})");
        const Ref<ScrollView> scroll = list->GetComponent<ScrollView>();
        scroll->vertical = vertical;
        scroll->horizontal = !vertical;
        content = scroll->content;
        list->itemsInARow = list->itemsInAColumn = perLine;
        list->OnFill = [this](int index, Ref<SceneObject>) { filled.push_back(index); };
        list->UnFill = [this](int index, Ref<SceneObject>) { unfilled.push_back(index); };
        list->InitData(count);
        stage.Frame();
    }

    Numbers FilledAt(float scrolled)
    {
        filled.clear();
        content->SetAnchoredPosition({0, scrolled});
        stage.Frame();
        return filled;
    }

    Ref<DynamicScrollView> list;
    Ref<RectTransform> content;
    Numbers filled;
    Numbers unfilled;
};

TEST_F(RecyclingList, FillsOnlyWhatComesIntoRangeAndWalksTheWayItScrolls)
{
    Open(10'000);
    EXPECT_EQ(filled, (Numbers{0, 1, 2, 3, 4, 5, 6, 7, 8}));
    EXPECT_EQ(content->Size().y, 999'990);

    EXPECT_EQ(FilledAt(260), Numbers{9}) << "line 2.5 is the last that rounds down";
    EXPECT_EQ(unfilled, Numbers{0});
    EXPECT_EQ(FilledAt(360), Numbers{}) << "half a line of slack";
    EXPECT_EQ(FilledAt(361), Numbers{10});
    EXPECT_EQ(FilledAt(50'010), (Numbers{498, 499, 500, 501, 502, 503, 504, 505, 506}));
    EXPECT_EQ(FilledAt(49'710), (Numbers{497, 496, 495}));
}

TEST_F(RecyclingList, EveryVisibleItemHasItsViewWhereverItJumpsAndHoweverItGrows)
{
    for (const auto& [vertical, perLine] : {std::pair{true, 1}, {true, 3}, {false, 2}}) {
        Open(200, vertical, perLine);
        const int along = vertical ? 1 : 0;
        RandomGenerator random(7);
        for (int jump = 0; jump < 60; ++jump) {
            const float window = jump < 30 ? 500 : 800;
            list->GetRectTransform()->SetSizeDelta({window, window});
            const float scrolled = jump % 7 == 0 ? -120 : random.Between(0, content->Size()[along] - window);
            content->SetAnchoredPosition(vertical ? Vector2{0, scrolled} : Vector2{-scrolled, 0});
            stage.Frame();

            for (int index = 0; index < 200; ++index) {
                const Vector2 cell{index / perLine * 100.f, index % perLine * 100.f};
                if (cell.x + 90 < scrolled || cell.x > scrolled + window)
                    continue;
                const Ref<SceneObject> view = content->Owner()->FindChild(std::to_string(index));
                ASSERT_TRUE(view && view->IsActiveSelf()) << index << " at " << scrolled;
                ASSERT_EQ(view->GetRectTransform()->AnchoredPosition(),
                          (vertical ? Vector2{cell.y, -cell.x} : Vector2{cell.x, -cell.y}));
            }
        }
    }
}

TEST_F(RecyclingList, AWindowThatGrowsAtTheTopHasNoGapWhereItsSpareViewsWereLeftBehind)
{
    Open(1000);
    FilledAt(50'010);
    FilledAt(0);
    list->GetRectTransform()->SetSizeDelta({500, 1000});
    stage.Frame();
    for (int index = 0; index < 10; ++index)
        EXPECT_TRUE(content->Owner()->FindChild(std::to_string(index))) << index;
}

TEST_F(RecyclingList, AShortListLeavesItsSpareViewsHiddenAndAnEmptyOneHasNone)
{
    Open(3);
    EXPECT_EQ(filled, (Numbers{0, 1, 2}));
    EXPECT_EQ(std::ranges::count_if(content->Owner()->ChildList(), &SceneObject::IsActiveSelf), 3);
    list->SnapToIndex(2);
    EXPECT_EQ(content->AnchoredPosition().y, 0);

    list->InitData(0);
    stage.Frame();
    EXPECT_EQ(content->Owner()->ChildCount(), 1) << "the template";
    EXPECT_EQ(unfilled, Numbers{});
}

TEST_F(RecyclingList, KeepsItsOwnCopyOfTheItems)
{
    Open(0);
    Texts shown;
    list->Populate(Texts{"a", "b"}, [&](int, const std::string& item, Ref<SceneObject>) { shown.push_back(item); });
    stage.Frame();
    EXPECT_EQ(shown, (Texts{"a", "b"}));
}

TEST_F(RecyclingList, GlidesToAnItemUntilThePlayerDrags)
{
    Open(100);
    list->ScrollToIndex(50);
    stage.Run(2);
    EXPECT_EQ(content->AnchoredPosition().y, 4750);
    list->SnapToIndex(99);
    EXPECT_EQ(content->AnchoredPosition().y, 9490);

    list->GetComponent<ScrollView>()->inertia = false;
    list->ScrollToIndex(0);
    stage.Play(InputScript().Drag({540, 960}, {540, 900}, 0.05));
    stage.Run(2);
    EXPECT_GT(content->AnchoredPosition().y, 3000);
}

using Lists = WidgetTest;

TEST_F(Lists, APanelHandsOutTheSameItemsInTheSameOrder)
{
    const auto panel = Show<ItemPanel>(R"({"template": "ItemList", "#content": {"children": [{"size": 100}]}})");
    std::vector<Ref<SceneObject>> items;
    const auto fill = [&](const Numbers& numbers) {
        items.clear();
        panel->Populate(numbers, [&](int number, Ref<SceneObject> item) {
            item->SetName(std::to_string(number));
            items.push_back(item);
        });
        Texts shown;
        for (const Ref<SceneObject>& child : panel->ItemsParent()->Children())
            if (child->IsActiveSelf())
                shown.push_back(child->Name());
        return shown;
    };

    EXPECT_EQ(fill({1, 2, 3}), (Texts{"1", "2", "3"}));
    const auto firstThree = items;
    EXPECT_EQ(fill({4, 5, 6, 7, 8}), (Texts{"4", "5", "6", "7", "8"}));
    EXPECT_TRUE(std::equal(firstThree.begin(), firstThree.end(), items.begin()));
    EXPECT_EQ(panel->ItemsParent()->GetRectTransform()->Size().y, 557) << "laid out inside the call";
    EXPECT_EQ(fill({9, 10}), (Texts{"9", "10"}));
    EXPECT_EQ(panel->GetSpawnedItemAtIndex(1), items[1]);
    EXPECT_FALSE(panel->GetSpawnedItemAtIndex(2));
    EXPECT_EQ(panel->ItemsParent()->ChildCount(), 6);

    panel->Swap(items[0]->GetRectTransform(), items[1]->GetRectTransform());
    EXPECT_EQ(items[0]->SiblingIndex(), items[1]->SiblingIndex() + 1);
    EXPECT_EQ(fill({}), Texts{});
}

TEST_F(Lists, APanelCountsDownOnRequestAndWarnsOfStrayRows)
{
    const auto panel = Show<ItemPanel>(R"({"name": "Panel", "ItemPanel": {}, "children": [{"name": "Row"}, {}]})");
    Numbers indexes;
    panel->PopulateCount(3, [&](int index, Ref<SceneObject>) { indexes.push_back(index); }, true);
    EXPECT_EQ(indexes, (Numbers{2, 1, 0}));
    EXPECT_EQ(stage.LogEntries().back().text, "Remove 1 extra items 'Row' from itemPool Canvas/Panel!");
}

TEST_F(Lists, PlaceholdersBorrowAViewOnlyWhileTheyAreNearTheOpening)
{
    const auto pool = Show<DynamicFillTemplatePool>(R"({"name": "List", "size": 400, "RectClip": {},
        "DynamicFillTemplatePool": {"templateList": ["Plate"]}, "children": [
        {"name": "Near", "size": 100}, {"name": "Far", "size": 100, "offset": [0, -360]}]})");
    Texts filled;
    for (const Ref<SceneObject>& placeholder : pool->Owner()->Children())
        pool->Bind(placeholder, [&](Ref<SceneObject> view) { filled.push_back(view->Parent()->Name()); });
    stage.Frame(2);
    EXPECT_EQ(filled, Texts{"Near"});
    const Ref<SceneObject> view = canvas->FindChild("List/Near/Plate");
    EXPECT_EQ(view->GetRectTransform()->Size(), (Vector2{100, 100}));

    Find("List/Near")->SetAnchoredPosition({0, 340});
    stage.Frame();
    EXPECT_TRUE(view->IsActiveSelf()) << "within the margin";
    Find("List/Near")->SetAnchoredPosition({0, 360});
    Find("List/Far")->SetAnchoredPosition({});
    stage.Frame();
    EXPECT_EQ(canvas->FindChild("List/Far/Plate"), view);

    Find<DynamicFillTemplatePoolItem>("List/Far")->SetData(1);
    stage.Frame(2);
    Find<DynamicLoadScrollViewItem>("List/Far")->Fill(true);
    EXPECT_EQ(filled, (Texts{"Near", "Far", "Far", "Far"}));
    EXPECT_EQ(canvas->FindChild("List/Far")->ChildCount(), 1);

    canvas->FindChild("List/Far")->Destroy();
    Find("List/Near")->SetAnchoredPosition({});
    stage.Frame(2);
    EXPECT_TRUE(canvas->FindChild("List/Near/Plate"));
}

TEST_F(Lists, APlaceholderThatComesBackIntoSightDoesNotShowAViewThatItHasGivenBack)
{
    const auto pool = Show<DynamicFillTemplatePool>(R"({"name": "List", "size": 400, "RectClip": {},
        "DynamicFillTemplatePool": {"templateList": ["Plate"]}, "children": [
        {"name": "First", "size": 100}, {"name": "Second", "size": 100}]})");
    for (const Ref<SceneObject>& placeholder : pool->Owner()->Children())
        pool->Bind(placeholder, {});
    stage.Frame(2);
    const auto second = Find<DynamicLoadScrollViewItem>("List/Second");
    Find<DynamicLoadScrollViewItem>("List/First")->DoUnFill();
    second->DoUnFill();

    second->Fill(false, false);
    second->Fill(false, true);
    EXPECT_EQ(std::ranges::count_if(second->Owner()->ChildList(), &SceneObject::IsActiveSelf), 1);
}

TEST_F(Lists, ARestrictorKeepsOneItemsWidthOfTheContentInView)
{
    const auto scroll = Show<ScrollView>(R"({"size": 400, "ScrollView": {}, "ScrollRestrictor": {}, "children": [
        {"id": "content", "at": "Left", "size": [1000, 400], "children": [{"size": 100}, {"size": 300}]}]})");
    scroll->SetEnabled(false);
    for (const auto& [asked, kept] : {std::pair{-900, -700}, {-250, -250}, {50, 0}}) {
        scroll->content->SetAnchoredPosition({static_cast<float>(asked), 0});
        stage.Frame();
        EXPECT_EQ(scroll->content->AnchoredPosition().x, kept);
    }
}

TEST_F(Lists, ANestedViewHandsAGestureAcrossItToTheOuterOne)
{
    Show(R"({"id": "outer", "size": 800, "ScrollView": {"horizontal": false, "inertia": false}, "children": [
        {"id": "content", "size": [800, 3000], "children": [
          {"name": "inner", "size": 800, "TouchArea": {}, "children": [{"id": "strip", "size": [3000, 800]}],
           "ScrollRectNested": {"vertical": false, "inertia": false, "content": "#strip"}}]}],
        "name": "outer"})");
    stage.Play(InputScript().Drag({540, 900}, {560, 1100}));
    EXPECT_NEAR(Find("outer/content")->AnchoredPosition().y, 200, 20);
    EXPECT_EQ(Find("outer/content/inner/strip")->AnchoredPosition().x, 0);

    stage.Play(InputScript().Drag({540, 1000}, {740, 1020}));
    EXPECT_NEAR(Find("outer/content")->AnchoredPosition().y, 200, 20);
    EXPECT_NEAR(Find("outer/content/inner/strip")->AnchoredPosition().x, 200, 20);
}

TEST_F(Lists, PagesKeepTheirTogglesCounterAndMagnifierInStep)
{
    const auto pages = Show<PageSnap>(R"({"name": "Pages", "size": 400, "ScrollView": {"vertical": false},
        "PageSnap": {}, "ScrollRectScaleCenterItem": {}, "ScrollSnapProgressText": {"scrollSnap": "#"},
        "ScrollSnapToggleNavigation": {"scrollSnap": "#", "toggles": ["#first", "#second"]}, "ToggleGroup": {},
        "children": [
          {"id": "content", "at": "Left", "size": [800, 400], "RowLayout": {},
           "children": [{"name": "A", "size": 400}, {"name": "B", "size": 400}]},
          {"id": "progressText", "ProgressText": {}}, {"id": "first", "Toggle": {}}, {"id": "second", "Toggle": {}}]})");
    stage.Frame(2);
    EXPECT_EQ(Find<Text>("Pages/progressText")->GetText(), "1/2");

    Find<Toggle>("Pages/second")->SetOn(true);
    stage.Run(2);
    EXPECT_EQ(pages->Page(), 1);
    EXPECT_EQ(Find<Text>("Pages/progressText")->GetText(), "2/2");
    EXPECT_NEAR(Find("Pages/content/A")->LocalScale().x, 0.9f, 0.001f);
    EXPECT_NEAR(Find("Pages/content/B")->LocalScale().x, 1, 0.001f);

    pages->PreviousPage();
    EXPECT_TRUE(Find<Toggle>("Pages/first")->IsOn());
}

} // namespace
