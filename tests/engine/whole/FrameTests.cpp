/*
 * Records the order in which the steps of a frame run, and shows that an error in one step does
 * not stop the rest. The callbacks of Witness and Farewell go through Note, which adds a word to a
 * shared trace; Frame empties the trace, runs one frame and returns the words. The tests load a
 * scene, tap its button, let timers and routines fall due together, and compare the resulting
 * line.
 */
#include "engine/assets/SceneLoader.h"
#include "engine/base/Error.h"
#include "engine/controls/Button.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Scene.h"
#include "engine/core/Transform.h"
#include "engine/device/InputScript.h"
#include "engine/physics/Contact.h"
#include "engine/render/Camera.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Graphic.h"
#include "tests/engine/core/Probe.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

Trace s_trace;
bool s_fails = false;

void Note(const std::string& step)
{
    // The step is recorded before the throw, so the trace stays complete when every step fails.
    s_trace.Add(step);
    if (s_fails)
        throw Error(step);
}

// Takes part in every step of a frame.
class Witness : public Graphic, public ContactListener, public CameraObserver {
public:
    // Whatever it begins here is due in the frame that follows.
    void Begin()
    {
        // The waits of 0.01 seconds are shorter than a frame, so they all end in the next one.
        Engine::Post([] { Note("arrival"); });
        Tweens::Wait(0.01f).OnComplete([] { Note("tween"); });
        CallLater(0.01f, [] { Note("delayed"); });
        StartRoutine(Await(Seconds{0.01f}, "routine"));
        StartRoutine(Await(EndOfFrame{}, "end"));
        MarkMesh();
    }

private:
    // The arguments are taken by value because the routine outlives the call and must own them
    // while it is suspended.
    template<class Awaited>
    static Routine Await(Awaited awaited, std::string step)
    {
        co_await awaited;
        Note(step);
    }

    void OnWake() override { Note("wake"); }
    void OnStart() override { Note("start"); }
    void OnFixedStep() override { Note("fixed"); }
    void OnTriggerEnter(const Contact&) override { Note("contact"); }
    void OnUpdate() override { Note("update"); }
    void OnLateUpdate() override { Note("late"); }
    void BuildMesh(VertexList&) override { Note("mesh"); }
    void OnBeforeImage() override { Note("camera"); }

    void Click()
    {
        // The door is moved onto the witness and destroyed in the same click. Contacts come later
        // in the frame but before the destruction, so the hit still counts.
        Scenes::FindObject("Door")->GetTransform()->SetPosition(GetTransform()->Position());
        Scenes::FindObject("Door")->Destroy();
        Note("click");
    }

    // Click is private but listed here, which lets the scene's "op" name it.
    BOOST_DESCRIBE_CLASS(Witness, (Graphic), (), (), (Click))
};

REGISTER_CLASS(Witness);

struct Farewell : Component {
    void OnDestroy() override { Note("destroy"); }

    BOOST_DESCRIBE_CLASS(Farewell, (Component), (), (), ())
};

REGISTER_CLASS(Farewell);

struct FrameTest : testing::Test {
    FrameTest()
    {
        stage.WriteContent("scenes/Field.scene", R"({"objects": [
            {"name": "Events", "EventSystem": {}},
            {"name": "Door", "BoxVolume": {"isTrigger": true}, "Farewell": {}},
            {"name": "Screen", "Canvas": {}, "children": [{"id": "w", "name": "Witness",
                "Witness": {}, "Camera": {}, "SphereVolume": {}, "Body": {"frozen": true},
                "Button": {"onClick": [{"on": "#w", "op": "Click"}]}}]}]})");
        // A step just under 1/60 = 0.01667 seconds gives a physics step in each of these few
        // frames.
        Clock::SetPhysicsStep(0.0166f);
    }

    // This runs before the stage is destroyed, so the callbacks of its teardown do not throw, even
    // if a test ended early.
    ~FrameTest() override { s_fails = false; }

    std::string Frame()
    {
        // Steps recorded before this frame are dropped.
        s_trace.Take();
        stage.Frame();
        return s_trace.Take();
    }

    // Answers the frame in which the scene comes to life.
    std::string Load()
    {
        SceneLoader::LoadAsync("Field");
        stage.Frame();
        return Frame();
    }

    // Answers the frame in which the finger lifts.
    std::string TapWithEverythingDue()
    {
        InputScript().Tap("Witness").Play();
        // The first frame presses and the second lifts, so the click is due only after Begin.
        EXPECT_EQ(Frame(), "fixed update late camera");
        Scenes::FindComponent<Witness>()->Begin();
        return Frame();
    }

    Stage stage;
};

// These are 13 steps, hence the 13 errors when each of them fails.
constexpr const char* kWholeFrame =
    "arrival click fixed contact update tween delayed routine late destroy mesh camera end";

TEST_F(FrameTest, ItsStepsComeInTheirOrderAndADoorCanBeHitInTheFrameThatDestroysIt)
{
    EXPECT_EQ(Load(), "wake start fixed update late mesh camera");
    EXPECT_EQ(TapWithEverythingDue(), kWholeFrame);
    EXPECT_FALSE(Scenes::FindObject("Door"));
}

TEST_F(FrameTest, AnErrorInEachStepIsOneEntryAndTheFrameGoesOn)
{
    Load();
    InputScript().Tap("Witness").Play();
    stage.Frame();
    Scenes::FindComponent<Witness>()->Begin();

    s_fails = true;
    EXPECT_EQ(Frame(), kWholeFrame);
    s_fails = false;
    EXPECT_EQ(stage.TakeErrors().size(), 13u);
    // Steps that failed are not repeated; just the regular ones come again.
    EXPECT_EQ(Frame(), "fixed update late camera");
}

} // namespace
} // namespace engine
