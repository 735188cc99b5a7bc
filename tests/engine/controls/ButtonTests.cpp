#include "engine/assets/DefaultTemplate.h"
#include "engine/controls/Button.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Camera.h"
#include "engine/ui/Graphic.h"
#include "tests/engine/controls/ControlsTest.h"

namespace engine {

struct PlayScreen : Component {
    void OnPlay(int mode) { *log += "bound" + std::to_string(mode) + " "; }
    std::string* log = nullptr;

    BOOST_DESCRIBE_CLASS(PlayScreen, (Component), (OnPlay), (), ())
};

REGISTER_CLASS(PlayScreen);

namespace {

struct ButtonTest : ControlsTest {
    ButtonTest()
    {
        OpenCanvas(R"({"id": "hub", "name": "Hub", "PlayScreen": {}, "children": [
            {"id": "play", "name": "Play", "Graphic": {},
                "Button": {"targetGraphic": "#play", "onClick": [{"on": "#hub", "op": "OnPlay", "arg": 2}]}}]})");
        At<PlayScreen>("Hub")->log = &log;
        button = At<Button>("Hub/Play");
        button->onClick.Add([this] { log += "listener "; });
    }

    Ref<Button> button;
};

TEST_F(ButtonTest, RemovingAllListenersKeepsTheAuthoredBinding)
{
    Tap("Hub/Play");
    EXPECT_EQ(TakeLog(), "bound2 listener ");
    button->onClick.Clear();
    Tap("Hub/Play");
    EXPECT_EQ(TakeLog(), "bound2 ");
}

TEST_F(ButtonTest, AScriptedTapOnACoveredButtonDoesNothing)
{
    const Ref<SceneObject> cover = OpenCanvas(R"({"TouchArea": {}})");
    Tap("Hub/Play");
    EXPECT_EQ(TakeLog(), "");
    cover->Destroy();
    Tap("Hub/Play");
    EXPECT_EQ(TakeLog(), "bound2 listener ");
}

TEST_F(ButtonTest, TwoTapsInOneFrameArriveTwice)
{
    using Kind = PointerChange::Kind;
    for (const Kind kind : {Kind::Down, Kind::Up, Kind::Down, Kind::Up})
        Input::Feed({kind, 0, kMiddle});
    stage.Frame();
    EXPECT_EQ(TakeLog(), "bound2 listener bound2 listener ");
}

TEST_F(ButtonTest, PressAndReleaseAreEventsOfTheirOwnAndShowOnTheTargetGraphic)
{
    button->onPress.Add([this] { log += "press "; });
    button->onRelease.Add([this] { log += "release "; });
    const Ref<Graphic> graphic = button->TargetGraphic();
    Down({0, 0});
    EXPECT_NE(graphic->Tint(), Colors::kWhite);
    Up({300, 0});
    EXPECT_EQ(graphic->Tint(), Colors::kWhite);
    EXPECT_EQ(TakeLog(), "press release ");

    button->SetInteractable(false);
    EXPECT_NE(graphic->Tint(), Colors::kWhite);
    Tap("Hub/Play");
    EXPECT_EQ(TakeLog(), "");
    button->SetTargetGraphic(nullptr);
    EXPECT_EQ(graphic->Tint(), Colors::kWhite);
}

TEST_F(ButtonTest, OneThatIsNotInteractableSwallowsTheTapButADisabledOneDoesNot)
{
    Scenes::FindObject("Hub")->AddComponent<Button>()->onClick.Add([this] { log += "screen "; });
    button->SetInteractable(false);
    Tap("Hub/Play");
    button->Press();
    EXPECT_EQ(TakeLog(), "");

    button->SetInteractable(true);
    button->Press();
    EXPECT_EQ(TakeLog(), "bound2 listener ");

    button->SetEnabled(false);
    stage.Run(0.5);
    Tap("Hub/Play");
    button->Press();
    EXPECT_EQ(TakeLog(), "screen ");
}

TEST_F(ButtonTest, AListenerMayDestroyItsScreenOrFail)
{
    button->onClick.Add([] { throw Error("Broken"); });
    button->onClick.Add([] { Scenes::FindObject("Canvas")->DestroyNow(); });
    Tap("Hub/Play");
    EXPECT_FALSE(button);
    EXPECT_EQ(stage.TakeErrors().size(), 1u);
}

TEST_F(ControlsTest, EveryComponentTakesInputBothBareAndFromItsDefaultTemplate)
{
    for (const char* name :
         {"Control", "Button", "Toggle", "Slider", "ScrollView", "PageSnap", "DropDown", "TextInput", "Canvas", "Image",
          "TextureImage", "StencilMask", "FlipEffect", "RowLayout", "SizeFitter"}) {
        SCOPED_TRACE(name);
        const Ref<SceneObject> canvas = OpenCanvas(R"({"TouchArea": {}, ")" + std::string(name) + R"(": {}})");
        const auto use = [&] {
            Input::FeedWheel({0, 1}, kMiddle);
            Play(InputScript().Tap(kMiddle).Type("a").Press(Key::Enter).Drag(kMiddle, kMiddle + Vector2{40, 40}));
        };
        use();
        canvas->Child(0)->Destroy();
        Instantiate(MakeDefaultTemplate(Class::Named(name)), canvas);
        use();
        EXPECT_THAT(Camera::All(), testing::IsEmpty());
        EXPECT_THAT(stage.TakeErrors(), testing::IsEmpty());
        canvas->DestroyNow();
    }
}

} // namespace
} // namespace engine
