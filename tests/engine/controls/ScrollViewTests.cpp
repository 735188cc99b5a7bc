#include "engine/controls/ScrollView.h"
#include "engine/core/Clock.h"
#include "tests/engine/controls/ControlsTest.h"

namespace engine {
namespace {

using testing::ElementsAre;

// A view of 400 on a list of 1200.
struct ScrollViewTest : ControlsTest {
    ScrollViewTest()
    {
        OpenCanvas(R"({"name": "View", "size": 400,
            "TouchArea": {}, "ScrollView": {"content": "#list", "horizontal": false},
            "children": [{"id": "list", "name": "List", "at": "TopLeft", "size": [800, 0],
                "ColumnLayout": {}, "SizeFitter": {"height": "Preferred"},
                "children": [{"name": "Row", "size": [400, 1200], "TouchArea": {}}]}]})");
        view = At<ScrollView>("View");
        stage.Frame();
    }

    float Y() const { return view->content->AnchoredPosition().y; }
    void AddRow() { Instantiate(Scenes::FindObject("Row"), view->content->Owner()); }

    Ref<ScrollView> view;
};

TEST_F(ScrollViewTest, NormalisedAndAnchoredPositionsAgreeAlsoAtAScaleOfZero)
{
    view->GetTransform()->SetLocalScale({0, 0, 0});
    EXPECT_EQ(view->NormalizedPosition(), (Vector2{0, 1}));
    const struct {
        Axis axis;
        float written;
        Vector2 anchored;
        Vector2 read;
    } cases[] = {
        {Axis::Vertical, 0.25f, {0, 600}, {0, 0.25f}},
        {Axis::Horizontal, 1, {-400, 600}, {1, 0.25f}},
        {Axis::Vertical, -3, {-400, 800}, {1, 0}},
        {Axis::Vertical, 2, {-400, 0}, {1, 1}},
    };
    for (const auto& c : cases) {
        view->SetNormalizedPosition(c.axis, c.written);
        EXPECT_EQ(view->content->AnchoredPosition(), c.anchored);
        EXPECT_EQ(view->NormalizedPosition(), c.read);
    }
    view->content->SetAnchoredPosition({-100, 5000});
    EXPECT_EQ(view->NormalizedPosition(), (Vector2{0.25f, 0}));
}

TEST_F(ScrollViewTest, APositionWrittenRightAfterAFillCountsTheNewRows)
{
    view->ends = ScrollEnds::Clamped;
    AddRow();
    view->SetNormalizedPosition(Axis::Vertical, 0);
    EXPECT_EQ(Y(), 2000);

    AddRow();
    view->content->SetAnchoredPosition({0, 3000});
    stage.Frame();
    EXPECT_EQ(Y(), 3000);
}

TEST_F(ScrollViewTest, EveryChangeIsReportedOnce)
{
    std::vector<float> values;
    view->onValueChanged.Add([&](Vector2 value) { values.push_back(value.y); });
    view->SetNormalizedPosition(Axis::Vertical, 0.5f);
    stage.Frame(2);
    view->content->SetAnchoredPosition({0, 200});
    stage.Frame(2);
    Down({0, 0}), Move({0, 400});
    EXPECT_THAT(values, ElementsAre(0.5f, 0.75f, 0.25f));
}

TEST_F(ScrollViewTest, FollowsTheFingerAlongItsAxisAndKeepsWhatCodeWritesMeanwhile)
{
    view->GetTransform()->SetLocalScale({2, 2, 2});
    Down({0, 0}), Move({-70, 100});
    EXPECT_EQ(view->content->AnchoredPosition(), (Vector2{0, 50}));
    view->content->SetAnchoredPosition({0, 500});
    Move({-70, 140});
    EXPECT_EQ(Y(), 520);

    view->SetEnabled(false);
    Move({0, 300}), Up({0, 300});
    stage.Run(0.5);
    EXPECT_EQ(Y(), 520);
}

TEST_F(ScrollViewTest, CoastsInRealTimeUntilItRestsOrIsTouched)
{
    Clock::SetTimeScale(0);
    const InputScript flick = InputScript().Drag(kMiddle, kMiddle + Vector2{0, 100}, 0.4);
    Play(flick);
    stage.Run(5);
    // 250 units a second last for about 125 more.
    EXPECT_NEAR(Y(), 100 + 125, 10);
    EXPECT_EQ(view->velocity, Vector2{});

    Play(flick);
    Tap(kMiddle);
    const float stopped = Y();
    stage.Run(1);
    EXPECT_EQ(Y(), stopped);

    view->inertia = false;
    Play(flick);
    stage.Run(1);
    EXPECT_NEAR(Y(), stopped + 100, 0.01f);
}

TEST_F(ScrollViewTest, ElasticEndsGiveWayAndSpringBackWhileClampedOnesHold)
{
    Down({0, 0}), Move({0, -100}), Move({0, -200});
    EXPECT_NEAR(Y(), -86.3f, 0.1f);
    Move({0, 50});
    EXPECT_NEAR(Y(), 50, 0.01f);
    Up({0, -200});
    stage.Run(2);
    EXPECT_EQ(Y(), 0);

    view->ends = ScrollEnds::Clamped;
    Down({0, 0}), Move({0, -100});
    EXPECT_EQ(Y(), 0);
    Up({0, -100});
    view->velocity = {0, 9000};
    stage.Run(0.2);
    EXPECT_EQ(Y(), 800);
    EXPECT_EQ(view->velocity, Vector2{});
}

TEST_F(ScrollViewTest, ContentThatFitsStaysAtItsPivot)
{
    At<RectTransform>("Row")->SetSizeDelta({400, 150});
    Play(InputScript().Drag(kMiddle, kMiddle + Vector2{0, 100}).Wait(2));
    EXPECT_NEAR(Y(), 0, 0.001f);
    EXPECT_EQ(view->NormalizedPosition().y, 1);
}

TEST_F(ScrollViewTest, TheWheelScrollsByTheSensitivity)
{
    view->sensitivity = 150;
    Input::FeedWheel({0, -2}, kMiddle);
    stage.Frame();
    EXPECT_EQ(Y(), 300);
}

TEST_F(ScrollViewTest, AGestureThatIsHandedOnCountsOnceAndEndsWithItsSource)
{
    struct Relay : Component, DragHandler {
        void OnBeginDrag(const PointerEvent& event) override { At<ScrollView>("View")->OnBeginDrag(event); }
        void OnDrag(const PointerEvent& event) override { At<ScrollView>("View")->OnDrag(event); }
        void OnEndDrag(const PointerEvent& event) override { At<ScrollView>("View")->OnEndDrag(event); }
    };
    view->inertia = false;
    for (const char* place : {"View", "Row"}) {
        const float start = Y();
        Scenes::FindObject(place)->AddComponent<Relay>();
        Down({0, 0}), Move({0, 40}), Up({0, 100});
        EXPECT_EQ(Y(), start + 100) << place;
        EXPECT_FALSE(view->IsDragging());
    }

    Down({0, 0}), Move({0, 40});
    ASSERT_TRUE(view->IsDragging());
    Scenes::FindObject("Row")->SetActive(false);
    stage.Frame();
    EXPECT_FALSE(view->IsDragging());
}

} // namespace
} // namespace engine
