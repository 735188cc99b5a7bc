#include "client/common/CommonUtils.h"
#include "client/common/TuningValues.h"
#include "client/common/scenery/Decorations.h"
#include "client/common/scenery/EventDispatcher.h"
#include "client/spare/EventMap.h"
#include "client/spare/SpareDecorations.h"
#include "engine/assets/Templates.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/InputScript.h"
#include "engine/physics/FlatCollider.h"
#include "engine/render/Camera.h"
#include "engine/render/LineRenderer.h"
#include "tests/engine/physics/Playground.h"

namespace {

using testing::ElementsAre;

struct BoundLog : Component {
    void Note(std::string word) { text += word + " "; }
    void NoteOther(Ref<Collider> other) { Note(other->Name()); }
    void NoteContact() { Note("contact"); }

    std::string text;

    BOOST_DESCRIBE_CLASS(BoundLog, (Component), (Note, NoteOther, NoteContact), (), ())
};
REGISTER_CLASS(BoundLog);

TEST(EventDispatcher, TellsContactsInSpaceFromThoseOnTheBoard)
{
    Stage stage;
    std::vector<std::string> heard;
    const auto listen = [&](Ref<Collider> collider) {
        const Ref<EventDispatcher> events = collider->Owner()->AddComponent<EventDispatcher>();
        events->onTriggerEnter.Add([&](Ref<Collider> other) { heard.push_back("enter " + other->Name()); });
        events->onTriggerExit.Add([&](Ref<Collider> other) { heard.push_back("exit " + other->Name()); });
        events->onTriggerEnter2D.Add([&](Ref<Collider> other) { heard.push_back("flat " + other->Name()); });
        events->onCollisionEnter.Add([&](const Contact& contact) { heard.push_back("hit " + contact.other->Name()); });
    };
    listen(Trigger<BoxVolume>("door", {0, 0, 2}));
    listen(Solid<BoxVolume>("wall", {0, 0, 5}, {9, 9, 1}));
    const Ball ball({}, {0, 0, 20});
    stage.Run(0.3);
    ball.body->Owner()->Destroy();

    listen(Trigger<CircleArea>("peg", {500, 0, 0}));
    Solid<CircleArea>("puck", {510, 0, 0})->Owner()->AddComponent<FlatBody>();
    stage.Run(0.1);
    EXPECT_THAT(heard, ElementsAre("enter ball", "exit ball", "hit ball", "flat puck"));
}

TEST(EventDispatcher, PassesOnThePointerAndItsOwnEnd)
{
    Stage stage;
    stage.Add<Camera>()->Owner()->tag = Camera::kMainTag;
    const Ref<EventDispatcher> events = Solid<BoxVolume>("box", {0, 0, 10})->Owner()->AddComponent<EventDispatcher>();
    std::string heard;
    for (const auto& [event, word] : {std::pair{&events->onMouseEnter, "enter "},
                                      {&events->onMouseDown, "down "},
                                      {&events->onMouseExit, "exit "},
                                      {&events->onMouseDrag, "drag "},
                                      {&events->onMouseUp, "up "},
                                      {&events->onDisable, "disable "},
                                      {&events->onDestroy, "destroy"}})
        event->Add([&heard, word = word] { heard += word; });

    InputScript().Drag({540, 960}, {10, 960}, 0).Play();
    stage.Run(0.2);
    events->Owner()->DestroyNow();
    EXPECT_EQ(heard, "enter down exit drag up disable destroy");
}

TEST(EventMap, CallsAuthoredBindingsWithTheArgumentThatTheyTake)
{
    Stage stage;
    const Ref<SceneObject> root = Instantiate(Templates::Parse(R"({"id": "log", "BoundLog": {},
        "children": [{"BoxVolume": {"isTrigger": true}, "EventMap": {
            "awake": [{"on": "#log", "op": "Note", "arg": "awake"}],
            "start": [{"on": "#log", "op": "Note", "arg": "start"}],
            "onDestroy": [{"on": "#log", "op": "Note", "arg": "destroy"}],
            "onTriggerEnter2D": [{"on": "#log", "op": "Note", "arg": "flat"}],
            "onTriggerEnter": [{"on": "#log", "op": "NoteOther"}, {"on": "#log", "op": "NoteContact"}]}}]})"));
    int updates = 0;
    root->GetComponentInChildren<EventMap>()->update.Add([&] { ++updates; });
    const Ball ball({0, 0, -2}, {0, 0, 20});
    stage.Frame(20);
    root->Child(0)->DestroyNow();
    EXPECT_EQ(root->GetComponent<BoundLog>()->text, "awake start ball contact destroy ");
    EXPECT_EQ(updates, 20);
}

TEST(Decorations, ABoatRocksAboutItsFirstRotationUntilTheComponentGoes)
{
    Stage stage;
    const Ref<SailBoat> boat = stage.Add<SailBoat>();
    const Ref<Transform> hull = boat->GetTransform();
    const Quaternion first = Quaternion::FromEuler({0, 90, 0});
    hull->SetRotation(first);
    float widest = 0;
    for (int second = 0; second < 60; ++second) {
        stage.Run(1);
        widest = std::max(widest, Angle(first, hull->Rotation()));
    }
    EXPECT_THAT(widest, testing::AllOf(testing::Gt(1), testing::Lt(11)));

    boat->DestroyNow();
    const Quaternion last = hull->Rotation();
    stage.Run(20);
    EXPECT_EQ(hull->Rotation(), last);
}

TEST(Decorations, WaterKeepsSwellingAndShrinking)
{
    Stage stage;
    const Ref<Transform> water = stage.Add<WaterScript>()->GetTransform();
    water->SetLocalScale({2, 2, 2});
    stage.Run(10);
    std::vector<float> scales;
    for (int frame = 0; frame < 200; ++frame) {
        stage.Frame();
        scales.push_back(water->LocalScale().y);
    }
    EXPECT_NEAR(std::ranges::min(scales), 2, 0.002);
    EXPECT_NEAR(std::ranges::max(scales), 2.055, 0.002);
}

TEST(Decorations, FacingScrollingAndTimedDestruction)
{
    Stage stage;
    const Ref<SceneObject> root = Instantiate(Templates::Parse(R"({"rotation": [0, 90, 0], "tag": "MainCamera",
        "Camera": {}, "children": [
            {"BillboardSprite": {}},
            {"IgnoreParentRotation": {}},
            {"LineRenderer": {}, "BGOffsetter": {"dir": [2, 0]}},
            {"SelfDestruct": {"time": 1.1}, "PEDestoryTimed": {}}]})"));
    stage.Run(1);
    EXPECT_NEAR(root->Child(0)->GetTransform()->Forward().x, -1, 1e-4);
    EXPECT_NEAR(root->Child(1)->GetTransform()->Forward().z, 1, 1e-4);
    EXPECT_NEAR(root->Child(2)->GetComponent<Renderer>()->SharedMaterial()->GetOffset("_MainTex").x, 2, 1e-4);
    EXPECT_EQ(root->ChildCount(), 4);
    stage.Run(0.2);
    EXPECT_EQ(root->ChildCount(), 3);
}

TEST(CommonUtils, MapsRangesInEitherDirection)
{
    EXPECT_EQ(CommonUtils::MapRange(20, 0, 10, 0, 1), 2);
    EXPECT_EQ(CommonUtils::MapRangeClamped(5, 0, 10, 100, 0), 50);
    EXPECT_EQ(CommonUtils::MapRangeClamped(20, 0, 10, 100, 0), 0);
    EXPECT_EQ(CommonUtils::MapRangeClamped(-5, 0, 10, 100, 0), 100);
}

TEST(CommonUtils, FindsTheScrollPositionThatCentresAnItem)
{
    Stage stage;
    const Ref<SceneObject> root = Instantiate(Templates::Parse(R"({"scale": [2, 2, 2], "size": [100, 200],
        "ScrollView": {"content": "#list"},
        "children": [{"id": "list", "at": "Top", "size": [100, 1000],
            "children": [{"at": "TopLeft"}]}]})"));
    const Ref<ScrollView> view = root->GetComponent<ScrollView>();
    const Ref<RectTransform> item = root->Child(0)->Child(0)->GetRectTransform();

    for (const auto& [top, expected] : {std::pair{0.f, 1.f}, {250, 0.75f}, {450, 0.5f}, {900, 0}}) {
        item->SetAnchoredPosition({0, -top});
        const Vector2 position =
            CommonUtils::GetCenteredNormalizedPosition(item, view->content, root->GetRectTransform(), view);
        EXPECT_EQ(position.x, 0);
        EXPECT_NEAR(position.y, expected, 1e-5) << top;
        view->SetNormalizedPosition(Axis::Vertical, position.y);
    }
}

struct TuningSample : Component {
    SceneReference scene;
    HorizontalStringList doors;
    HorizontalBoolList extraPitch;
    MinMaxRange range;

    BOOST_DESCRIBE_CLASS(TuningSample, (Component), (scene, doors, extraPitch, range), (), ())
};
REGISTER_CLASS(TuningSample);

TEST(TuningValues, AreAuthoredAndTheLastTextRepeats)
{
    Stage stage;
    const Ref<TuningSample> sample = Instantiate(Templates::Parse(R"({"TuningSample": {
        "scene": {"Name": "Hub", "BuildIndex": -1}, "doors": {"values": ["a", "b", "c"]},
        "extraPitch": {"values": [false, true]}, "range": {"minRange": 2, "maxRange": 5}}})"))
                                         ->GetComponent<TuningSample>();
    EXPECT_FALSE(sample->scene.IsInBuild());
    EXPECT_EQ(sample->doors.GetValueAt(1), "b");
    EXPECT_EQ(sample->doors.GetValueAt(7), "c");
    EXPECT_EQ(HorizontalStringList().GetValueAt(0), "");
    EXPECT_THAT(sample->extraPitch.values, ElementsAre(false, true));
    EXPECT_NEAR(sample->range.GetRandomValue(), 3.5, 1.5);
}

} // namespace
