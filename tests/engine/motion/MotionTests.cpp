#include "engine/controls/Button.h"
#include "engine/controls/Toggle.h"
#include "engine/core/Clock.h"
#include "engine/motion/Bob.h"
#include "engine/ui/Box.h"
#include "engine/ui/DrawList.h"
#include "tests/engine/controls/ControlsTest.h"

namespace engine {
namespace {

using namespace testing;

struct MotionTest : ControlsTest {
    struct Drawn {
        // Above the place where its transform is.
        float height = 0;
        float alpha = 0;
    };

    // None of the motions may wait for the game's time.
    MotionTest() { Clock::SetTimeScale(0); }

    static Drawn DrawnOf(std::string_view path)
    {
        const Ref<Graphic> graphic = At<Graphic>(path);
        for (const DrawItem& item : CollectDrawList())
            if (item.graphic == graphic.Get())
                return {item.localToWorld.origin.y - graphic->GetTransform()->Position().y, item.tint.a};
        return {};
    }

    static Ref<SceneObject> OpenButton()
    {
        return OpenCanvas(R"({"name": "Play", "Box": "#0000FF", "Button": {}, "RowLayout": {},
                              "ButtonMotion": {"disabledColor": "#808080"},
                              "children": [{"name": "Label", "Graphic": {}}]})");
    }
};

TEST_F(MotionTest, AButtonSinksWithItsLabelAndSpringsBack)
{
    OpenButton();
    stage.Frame();
    Down({});
    stage.Frame(5);
    EXPECT_EQ(At<Box>("Play")->Sunk(), 1);
    EXPECT_EQ(DrawnOf("Label").height, -8);

    Up({});
    stage.Frame(6);
    EXPECT_GT(DrawnOf("Label").height, 0);
    stage.Frame(5);
    EXPECT_EQ(DrawnOf("Label").height, 0);
}

TEST_F(MotionTest, AButtonThatWasHiddenWhilePressedComesBackAtRest)
{
    const Ref<SceneObject> screen = OpenButton();
    stage.Frame();
    Down({});
    stage.Frame(2);
    screen->SetActive(false);
    stage.Frame(5);
    screen->SetActive(true);
    stage.Frame();
    EXPECT_EQ(At<Box>("Play")->Sunk(), 0);
}

TEST_F(MotionTest, AButtonThatCannotBeUsedIsGreyAndKeepsTheColourThatItIsGivenMeanwhile)
{
    OpenButton();
    const Ref<Box> box = At<Box>("Play");
    const auto face = [&] { return box->Vertices().vertices.back().color; };

    At<Button>("Play")->SetInteractable(false);
    box->SetColor(Color::Parse("#00FF00"));
    Down({});
    stage.Frame(5);
    EXPECT_EQ(face(), Color::Parse("#808080"));
    EXPECT_EQ(box->Sunk(), 0);

    At<Button>("Play")->SetInteractable(true);
    stage.Frame();
    EXPECT_EQ(face(), Color::Parse("#00FF00"));
}

TEST_F(MotionTest, AButtonThatIsToBeSeenFirstIsPaleUntilItTakesATap)
{
    OpenCanvas(R"({"name": "Buy", "Box": {}, "Button": {}, "SeenFirst": {}})");
    At<Button>("Buy")->onClick.Add([this] { log += "Bought"; });
    Tap("Buy");
    EXPECT_EQ(TakeLog(), "");
    EXPECT_LT(DrawnOf("Buy").alpha, 0.5f);

    stage.Run(1);
    Tap("Buy");
    EXPECT_EQ(TakeLog(), "Bought");
    EXPECT_EQ(DrawnOf("Buy").alpha, 1);
}

TEST_F(MotionTest, RowsOfALayoutRiseInOneAfterAnotherAndOnlyOnce)
{
    const Ref<SceneObject> screen = OpenCanvas(R"({"name": "List", "ColumnLayout": {}, "RiseIn": {}, "children": [
        {"name": "First", "Graphic": {}}, {"name": "Second", "Graphic": {}}]})");
    stage.Frame(6);
    EXPECT_THAT(DrawnOf("First").height, AllOf(Lt(0), Gt(DrawnOf("Second").height)));
    EXPECT_THAT(DrawnOf("First").alpha, AllOf(Lt(1), Gt(DrawnOf("Second").alpha)));
    stage.Frame(12);
    EXPECT_THAT(DrawnOf("Second"), FieldsAre(0, 1));

    const Ref<SceneObject> second = Scenes::FindObject("Second");
    Instantiate(second, second->Parent())->SetName("Newcomer");
    second->SetActive(false);
    stage.Frame();
    second->SetActive(true);
    stage.Frame(3);
    EXPECT_LT(DrawnOf("Newcomer").height, 0);
    EXPECT_THAT(DrawnOf("Second"), FieldsAre(0, 1));

    screen->SetActive(false);
    screen->SetActive(true);
    stage.Frame(3);
    EXPECT_LT(DrawnOf("First").height, 0);
}

TEST_F(MotionTest, TheEndOfALongListDoesNotKeepThePlayerWaiting)
{
    OpenCanvas(R"({"name": "List", "RiseIn": {}, "children": [{"name": "Row", "Graphic": {}}]})");
    const Ref<SceneObject> row = Scenes::FindObject("Row");
    for (int i = 1; i <= 100; ++i)
        Instantiate(row, row->Parent())->SetName("Row" + std::to_string(i));
    stage.Frame(45);
    EXPECT_THAT(DrawnOf("Row100"), FieldsAre(0, 1));
}

TEST_F(MotionTest, WhatBobsTakesItsClipAlongAndRestsWhenItIsSwitchedOff)
{
    OpenCanvas(R"({"name": "Crate", "Bob": {}, "RectClip": {}, "children": [{"name": "Lid", "Graphic": {}}]})");
    stage.Frame(36);
    EXPECT_NEAR(DrawnOf("Lid").height, 10, 0.1f);
    EXPECT_NEAR(CollectDrawList().at(0).clip->min.y, kMiddle.y - 50 + 10, 0.1f);

    At<Bob>("Crate")->SetEnabled(false);
    EXPECT_EQ(DrawnOf("Lid").height, 0);
}

TEST_F(MotionTest, ASwitchAppearsInItsStateAndSlidesToTheOther)
{
    OpenCanvas(R"({"name": "Sound", "size": [140, 60], "Box": {}, "Toggle": {"isOn": true},
                   "ToggleMotion": {"onColor": "#00FF00", "offColor": "#000080"},
                   "children": [{"id": "knob", "at": "Left", "size": 60, "Box": {}}]})");
    const auto leftEdge = [] { return At<RectTransform>("knob")->WorldCorners()[0].x - kMiddle.x; };
    stage.Frame();
    EXPECT_EQ(leftEdge(), 10);
    EXPECT_EQ(At<Box>("Sound")->GetColor(), Color::Parse("#00FF00"));

    At<Toggle>("Sound")->SetOnQuietly(false);
    stage.Frame(3);
    EXPECT_THAT(leftEdge(), AllOf(Lt(10), Gt(-70)));
    stage.Frame(4);
    EXPECT_EQ(leftEdge(), -70);
    EXPECT_EQ(At<Box>("Sound")->GetColor(), Color::Parse("#000080"));
}

} // namespace
} // namespace engine
