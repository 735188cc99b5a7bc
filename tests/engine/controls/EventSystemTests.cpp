#include "engine/controls/Button.h"
#include "engine/core/SimulatedDate.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "tests/engine/controls/ControlsTest.h"

namespace engine {
namespace {

struct Recorder : Component {
    void Note(const char* event) { *log += Name() + "." + event + " "; }
    std::string* log = nullptr;
};

struct Clicks : Recorder, ClickHandler {
    void OnPointerClick(const PointerEvent&) override { Note("click"); }
};

struct Touches : Clicks, PressHandler, HoverHandler {
    void OnPointerEnter(const PointerEvent&) override { Note("enter"); }
    void OnPointerExit(const PointerEvent&) override { Note("exit"); }
    void OnPointerDown(const PointerEvent&) override { Note("down"); }
    void OnPointerUp(const PointerEvent&) override { Note("up"); }
};

struct Drags : Recorder, DragHandler {
    void OnPotentialDrag(const PointerEvent&) override { Note("potential"); }
    void OnBeginDrag(const PointerEvent&) override { Note("begin"); }
    void OnDrag(const PointerEvent&) override { Note("drag"); }
    void OnEndDrag(const PointerEvent&) override { Note("end"); }
};

struct Drops : Recorder, DropHandler {
    void OnDrop(const PointerEvent& event) override { Note(("drop:" + event.dragged->Name()).c_str()); }
};

struct EventSystemTest : ControlsTest {
    template<class T>
    void Record(std::initializer_list<const char*> paths)
    {
        for (const char* path : paths)
            Scenes::FindObject(path)->AddComponent<T>()->log = &log;
    }

    void OpenPair()
    {
        OpenCanvas(R"({"name": "A", "TouchArea": {}},
                      {"name": "B", "offset": [200, 0], "TouchArea": {}})");
        Record<Touches>({"A", "B"});
    }
};

TEST_F(EventSystemTest, ATapGoesToTheTopmostGraphicAndFromThereUpward)
{
    OpenCanvas(R"(
        {"name": "Popup", "offset": [0, 400],
         "Canvas": {"sortOrder": 100}, "TouchArea": {}},
        {"name": "Hub", "size": [1000, 1800], "TouchArea": {}, "children": [
            {"name": "Under", "offset": [50, 400], "TouchArea": {}},
            {"name": "First", "TouchArea": {},
             "children": [{"name": "Label", "offset": [-80, 0], "Image": {}}]},
            {"name": "Second", "offset": [50, 0], "TouchArea": {}},
            {"name": "Glow", "size": 400, "Graphic": {"takesTouches": false}},
            {"name": "Group", "offset": [0, -300], "CanvasGroup": {"alpha": 0},
             "children": [{"name": "Faded", "Graphic": {}}]},
            {"offset": [0, -500], "RectClip": {},
             "children": [{"name": "Clipped", "size": [400, 50], "TouchArea": {}}]},
            {"offset": [0, -700], "StencilMask": {},
             "children": [{"name": "Masked", "size": [400, 50], "TouchArea": {}}]}]},
        {"name": "Blocker", "active": false, "size": 2000, "TouchArea": {}})");
    Record<Clicks>({"Popup", "Hub", "Under", "First", "Second", "Faded", "Clipped", "Masked"});
    const auto block = [] { Scenes::FindObject("Canvas")->FindChild("Blocker")->SetActive(true); };

    const struct {
        Vector2 place;
        std::string receiver;
        std::function<void()> before = [] {};
    } cases[] = {
        {{25, 400}, "Popup"},
        {{75, 400}, "Under"},
        {{25, 0}, "Second"},
        {{-25, 0}, "First"},
        {{-100, 0}, "First"},
        {{0, 150}, "Hub"},
        {{0, 930}, ""},
        {{0, -300}, "Faded"},
        {{40, -500}, "Clipped"},
        {{60, -500}, "Hub"},
        {{40, -700}, "Masked"},
        {{60, -700}, "Hub"},
        {{0, -300}, "Hub", [] { At<CanvasGroup>("Group")->SetTakesTouches(false); }},
        {{25, 0}, "Hub", [] { At<Clicks>("Second")->SetEnabled(false); }},
        {{25, 0}, "First", [] { At<Graphic>("Second")->SetEnabled(false); }},
        {{25, 0}, "", block},
        {{25, 400}, "Popup"},
        {{25, 400}, "", [] { At<Canvas>("Popup")->SetEnabled(false); }},
    };
    for (const auto& c : cases) {
        c.before();
        stage.Run(0.5);
        Tap(kMiddle + c.place);
        EXPECT_EQ(TakeLog(), c.receiver.empty() ? "" : c.receiver + ".click ") << "case " << &c - cases;
    }
}

TEST_F(EventSystemTest, TheUpGoesToThePressedObjectAndAClickNeedsBothOnTheSame)
{
    OpenPair();
    Down({0, 0}), Up({30, 0});
    EXPECT_EQ(TakeLog(), "A.enter A.down A.up A.click A.exit ");
    Down({0, 0}), Up({200, 0});
    EXPECT_EQ(TakeLog(), "A.enter A.down A.exit B.enter A.up B.exit ");
    Down({0, 0}), Send(PointerChange::Kind::Cancel, {0, 0});
    EXPECT_EQ(TakeLog(), "A.enter A.down A.up A.exit ");
    Move({0, 0}, kMousePointer), Down({0, 0}, kMousePointer), Up({0, 0}, kMousePointer);
    EXPECT_EQ(TakeLog(), "A.enter A.down A.up A.click ");
}

TEST_F(EventSystemTest, TwoFingersHaveTheirOwnGestures)
{
    OpenPair();
    Down({0, 0}, 0), Down({200, 0}, 1), TakeLog();
    Up({0, 0}, 0), Up({200, 0}, 1);
    EXPECT_EQ(TakeLog(), "A.up A.click A.exit B.up B.click B.exit ");
}

TEST_F(EventSystemTest, ASecondTapDoesNotFallThroughWhatTheFirstHasClosed)
{
    OpenCanvas(R"({"name": "Hub", "size": 1000, "TouchArea": {}}, {"name": "Popup", "TouchArea": {}})");
    Record<Clicks>({"Hub", "Popup"});
    const Ref<SceneObject> popup = Scenes::FindObject("Popup");
    const auto closePopup = [&] {
        stage.Run(0.3);
        popup->SetActive(true);
        Tap(kMiddle);
        popup->SetActive(false);
        EXPECT_EQ(TakeLog(), "Popup.click ");
    };

    Tap(kMiddle);
    Tap(kMiddle);
    EXPECT_EQ(TakeLog(), "Popup.click Popup.click ") << "a quick finger on one control";
    closePopup();
    Tap(kMiddle + Vector2(20, 0));
    EXPECT_EQ(TakeLog(), "");
    Tap(kMiddle + Vector2(200, 0));
    EXPECT_EQ(TakeLog(), "Hub.click ") << "aimed at something else";

    closePopup();
    stage.Run(0.3);
    Tap(kMiddle);
    EXPECT_EQ(TakeLog(), "Hub.click ");

    closePopup();
    Clock::SetSimulatedFrameTime(1);
    stage.Frame();
    Clock::SetSimulatedFrameTime(Clock::kSimulatedFrameTime);
    Tap(kMiddle);
    EXPECT_EQ(TakeLog(), "") << "nobody has seen the hub in the long frame";
}

TEST_F(EventSystemTest, TheLastTapIsThatOnAControl)
{
    OpenPair();
    EXPECT_EQ(events->LastTap(), std::nullopt);
    Tap(kMiddle);
    Tap(kMiddle + Vector2(0, 800));
    EXPECT_EQ(events->LastTap(), kMiddle);
}

TEST_F(EventSystemTest, ASecondTapStillSwingsAndScrolls)
{
    OpenCanvas(R"({"name": "Field", "size": 1000, "TouchArea": {}}, {"name": "Card", "TouchArea": {}})");
    Record<Touches>({"Field"}), Record<Drags>({"Field"}), Record<Clicks>({"Card"});
    Tap(kMiddle);
    Scenes::FindObject("Card")->SetActive(false);
    TakeLog();
    Down({0, 0}), Up({0, 0});
    EXPECT_EQ(TakeLog(), "Field.enter Field.down Field.potential Field.up Field.exit ");
    Down({0, 0}), Move({0, 50}), Up({0, 50});
    EXPECT_EQ(TakeLog(),
              "Field.enter Field.down Field.potential Field.begin Field.drag Field.up Field.end Field.exit ");
}

TEST_F(EventSystemTest, ADragThatHasBegunCancelsTheClickAndEndsWithADrop)
{
    OpenPair();
    Record<Drags>({"Canvas"});
    Record<Drops>({"B"});
    Down({0, 0}), Move({9, 0}), Up({9, 0});
    EXPECT_EQ(TakeLog(), "A.enter A.down Canvas.potential A.up A.click A.exit ");

    Down({0, 0}), Move({20, 0}), Up({0, 0});
    EXPECT_EQ(TakeLog(),
              "A.enter A.down Canvas.potential Canvas.begin Canvas.drag Canvas.drag A.up Canvas.end A.exit ");

    Down({0, 0}), Move({200, 0}), TakeLog();
    EXPECT_EQ(events->Dragged(), Scenes::FindObject("Canvas"));
    Up({200, 0});
    EXPECT_EQ(TakeLog(), "A.up B.drop:Canvas Canvas.end B.exit ");
    EXPECT_FALSE(events->Dragged());
}

TEST_F(EventSystemTest, SwitchingItOffEndsThePressWithoutAClick)
{
    OpenPair();
    Down({0, 0}), TakeLog();
    events->SetEnabled(false);
    events->SetEnabled(true);
    EXPECT_EQ(TakeLog(), "A.up A.exit ");
    Up({0, 0});
    EXPECT_THAT(TakeLog(), testing::Not(testing::HasSubstr("click")));
}

TEST_F(EventSystemTest, AModuleThatWorksLaterLosesNothing)
{
    struct LateModule : InputModule {
        void Process() override
        {
            CallLater(0.5f, [this] { InputModule::Process(); });
        }
    };
    OpenPair();
    Down({0, 0}), TakeLog();
    events->GetComponent<InputModule>()->Destroy();
    events->Owner()->AddComponent<LateModule>();
    Up({0, 0});
    stage.Run(0.4);
    EXPECT_EQ(TakeLog(), "");
    stage.Run(0.2);
    EXPECT_EQ(TakeLog(), "A.up A.click A.exit ");
}

TEST_F(EventSystemTest, APressSelectsBeforeTheUpdatesAndNeighboursAreFound)
{
    struct Watcher : Component {
        void OnUpdate() override { seen = EventSystem::Current()->Selected(); }
        Ref<SceneObject> seen;
    };
    const std::string button = R"("TouchArea": {}, "Button": {}})";
    OpenCanvas(R"({"name": "A", )" + button + R"(, {"name": "Near", "offset": [200, 0], )" + button +
               R"(, {"name": "Far", "offset": [400, 0], )" + button + R"(, {"name": "Below", "offset": [0, -200], )" +
               button);
    const Ref<Watcher> watcher = stage.Add<Watcher>();
    const Ref<Button> a = At<Button>("A");
    Down({0, 0});
    EXPECT_EQ(watcher->seen, a->Owner());
    Up({0, 0}), Down({0, 500});
    EXPECT_FALSE(watcher->seen);

    EXPECT_EQ(a->Neighbour({1, 0}), At<Button>("Near"));
    EXPECT_EQ(a->Neighbour({0, -1}), At<Button>("Below"));
    EXPECT_FALSE(a->Neighbour({-1, 0}));
    At<Button>("Near")->SetInteractable(false);
    EXPECT_EQ(a->Neighbour({1, 0}), At<Button>("Far"));

    a->Select();
    EXPECT_TRUE(a->IsSelected());
    a->Owner()->SetActive(false);
    EXPECT_FALSE(events->Selected());
}

} // namespace
} // namespace engine
