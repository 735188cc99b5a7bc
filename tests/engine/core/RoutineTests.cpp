/*
 * Runs coroutines on components of a staged scene and compares what they record with an expected
 * order or frame number. In the shared fixture Outer awaits Inner, and AwaitOuter awaits the
 * handle of a started Outer. Lock objects in them write to one trace when the locals are released,
 * so a single string shows steps, ends and stops in order. StartRoutine runs a routine up to its
 * first wait, and stage.Frame carries it on from there.
 */
#include "engine/base/Error.h"
#include "engine/base/Finally.h"
#include "engine/core/Component.h"
#include "tests/engine/core/Probe.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

// Its destructor leaves "~name" in the trace, which makes visible when a routine's locals are
// released, be it by a normal end, a stop or an error.
struct Lock {
    ~Lock() { trace.Add("~" + name); }

    Trace& trace;
    std::string name;
};

template<class Awaited>
Routine NoteEndOf(Awaited awaited, int64_t& frame)
{
    co_await awaited;
    frame = Clock::FrameCount();
}

struct ThirdFrame {
    bool KeepWaiting() const { return Clock::FrameCount() < 3; }
};

TEST(Routine, EachWaitEndsInItsFrame)
{
    constexpr int64_t kNever = -1;
    // The expected frames fit a step of 1/60 second: 0.11 seconds take 6.6 steps and so end in
    // frame 7, at half speed 13.2 steps and so in frame 14. At scale zero the scaled clock stands
    // still, while real seconds still end in frame 6. A result of 0 means that the routine went on
    // inside StartRoutine, before the first frame.
    const struct {
        const char* wait;
        Routine (*make)(int64_t&);
        int64_t frame;
        int64_t frameAtHalfSpeed;
        int64_t frameAtScaleZero;
    } cases[] = {
        {"next frame", [](int64_t& end) { return NoteEndOf(NextFrame{}, end); }, 1, 1, 1},
        {"no seconds", [](int64_t& end) { return NoteEndOf(Seconds{0}, end); }, 1, 1, 1},
        {"seconds", [](int64_t& end) { return NoteEndOf(Seconds{0.1f}, end); }, 6, 12, kNever},
        {"between frames", [](int64_t& end) { return NoteEndOf(Seconds{0.11f}, end); }, 7, 14, kNever},
        {"real seconds", [](int64_t& end) { return NoteEndOf(RealSeconds{0.1f}, end); }, 6, 6, 6},
        {"true condition", [](int64_t& end) { return NoteEndOf(Until([] { return true; }), end); }, 0, 0, 0},
        {"own test", [](int64_t& end) { return NoteEndOf(ThirdFrame{}, end); }, 3, 3, 3},
        {"shared test", [](int64_t& end) { return NoteEndOf(std::make_shared<ThirdFrame>(), end); }, 3, 3, 3},
        {"empty handle", [](int64_t& end) { return NoteEndOf(RoutineHandle(), end); }, 0, 0, 0},
    };
    for (const auto& row : cases) {
        for (const auto& [scale, expected] :
             {std::pair{1.0f, row.frame}, {0.5f, row.frameAtHalfSpeed}, {0.0f, row.frameAtScaleZero}}) {
            // Declared before the stage, so that it outlives the stage and a routine there that
            // still refers to it.
            int64_t end = kNever;
            Stage stage;
            Clock::SetTimeScale(scale);
            stage.Add<Component>()->StartRoutine(row.make(end));
            stage.Frame(20);
            EXPECT_EQ(end, expected) << row.wait << " at scale " << scale;
        }
    }
}

struct RoutineTest : testing::Test {
    Routine Inner()
    {
        Lock lock{trace, "inner"};
        co_await NextFrame{};
        insideInner();
        trace.Add("inner-step");
        co_await NextFrame{};
        trace.Add("inner-end");
    }

    Routine Outer()
    {
        Lock lock{trace, "outer"};
        co_await Inner();
        trace.Add("outer-end");
    }

    Routine AwaitOuter()
    {
        outer = owner->StartRoutine(Outer());
        co_await outer;
        trace.Add("waiter");
    }

    Routine Forgiving()
    {
        try {
            co_await Outer();
        } catch (const Error& error) {
            trace.Add(error.what());
        }
        try {
            co_await Until([]() -> bool { throw Error("condition"); });
        } catch (const Error& error) {
            trace.Add(error.what());
        }
    }

    Routine AroundTheFrame()
    {
        co_await EndOfFrame{};
        trace.Add("end-of-frame");
        co_await NextFrame{};
        trace.Add("next-frame");
    }

    Routine CleanUpWith(Ref<Component> needed)
    {
        Lock lock{trace, "earlier"};
        // Destroyed before lock, being declared later; if needed is gone, the call throws, and
        // lock must still be released after it.
        const Finally disable([&] { needed->SetEnabled(false); });
        co_await NextFrame{};
    }

    static Routine Count(int& count)
    {
        ++count;
        co_return;
    }

    static Routine CountTo(int limit, int& count)
    {
        while (count < limit)
            co_await Count(count);
    }

    // Comes before stage, so it is destroyed later and can still take entries from Locks in
    // routines left over at the end.
    Trace trace;
    std::function<void()> insideInner = [] {};
    RoutineHandle outer;
    Stage stage;
    Ref<Component> owner = stage.Add<Component>();
    Ref<Component> other = stage.Add<Component>();
};

TEST_F(RoutineTest, AWaiterGoesOnInTheFrameInWhichTheStartedRoutineEnds)
{
    other->StartRoutine(AwaitOuter());
    // Disabling the component alone does not stop its routines; the full trace below depends on
    // that.
    owner->SetEnabled(false);
    stage.Frame(2);
    EXPECT_EQ(trace.Take(), "inner-step inner-end ~inner outer-end ~outer waiter");
    EXPECT_FALSE(outer.IsRunning());
}

TEST_F(RoutineTest, StoppedFromOutsideOrInsideItReleasesItsLocalsOnceAndLeavesItsWaiterAsleep)
{
    // The lambdas reach owner and outer through the fixture, so they act on the current ones,
    // although both are replaced for each way.
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"handle", [&] { outer.Stop(); }},
        {"all", [&] { owner->StopAllRoutines(); }},
        {"inactive", [&] { owner->Owner()->SetActive(false); }},
        {"destroyed", [&] { owner->Owner()->DestroyNow(); }},
    };
    for (const auto& [name, stop] : ways) {
        SCOPED_TRACE(name);
        owner = stage.Add<Component>();
        other->StartRoutine(AwaitOuter());
        stop();
        EXPECT_EQ(trace.Take(), "~inner ~outer");

        owner = stage.Add<Component>();
        // Stopped from within, Inner still runs on to its next co_await, hence "inner-step" but no
        // "inner-end"; "waiter" is missing because AwaitOuter is not resumed.
        insideInner = stop;
        other->StartRoutine(AwaitOuter());
        stage.Frame(3);
        EXPECT_EQ(trace.Take(), "inner-step ~inner ~outer");
        EXPECT_FALSE(outer.IsRunning());
    }
}

TEST_F(RoutineTest, AnErrorPassesUpAndEndsAllThatDoNotCatchIt)
{
    insideInner = [] { throw Error("broken"); };
    owner->StartRoutine(Forgiving());
    stage.Frame();
    EXPECT_EQ(trace.Take(), "~inner ~outer broken condition");

    other->StartRoutine(AwaitOuter());
    stage.Frame(3);
    EXPECT_EQ(trace.Take(), "~inner ~outer");
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(AllOf(HasSubstr("broken"), HasSubstr("RoutineTest::Outer"))));
}

TEST_F(RoutineTest, AComponentThatIsNeverToldItsDisableKeepsItsRoutines)
{
    const Ref<Probe> parent = Probe::On(SceneObject::Create("p"), trace);
    const Ref<Probe> child = Probe::On(SceneObject::Create("c", parent->Owner()), trace);
    const RoutineHandle handle = child->StartRoutine(Outer());
    trace.Take();

    // Activating the parent again in its own disable call ends the switch-off before it reaches
    // the child, so no "c.disable" appears and the child's routine lives on.
    parent->during["disable"] = [&] { parent->Owner()->SetActive(true); };
    parent->Owner()->SetActive(false);
    EXPECT_EQ(trace.Take(), "p.disable p.enable");
    EXPECT_TRUE(handle.IsRunning());
    // The hook refers to a local variable, and the stage outlives this body.
    parent->during.clear();
}

TEST_F(RoutineTest, AnErrorInACleanUpIsLoggedAndTheOthersStillRun)
{
    owner->StartRoutine(CleanUpWith(other));
    other->DestroyNow();
    owner->StopAllRoutines();
    EXPECT_EQ(trace.Take(), "~earlier");
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("has been destroyed")));
}

TEST_F(RoutineTest, NothingStartsOnAnInactiveObject)
{
    owner->Owner()->SetActive(false);
    EXPECT_FALSE(owner->StartRoutine(Outer()).IsRunning());
    EXPECT_EQ(trace.Take(), "");
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("inactive")));
}

TEST_F(RoutineTest, AWaitMadeInAnUpdateEndsAtTheEndOfThatFrameOrInTheNext)
{
    const Ref<Probe> probe = Probe::On(SceneObject::Create("p"), trace);
    probe->during["start"] = [&] { probe->StartRoutine(AroundTheFrame()); };
    trace.Take();
    stage.Frame(2);
    // Frame 1 closes with "end-of-frame"; the NextFrame awaited there ends in frame 2, between
    // update and late update.
    EXPECT_EQ(trace.Take(), "p.start p.update p.late end-of-frame p.update next-frame p.late");
}

TEST_F(RoutineTest, InnerRoutinesThatNeverWaitCostNeitherAFrameNorStack)
{
    int count = 0;
    // If a finished inner routine resumed its caller by a nested call, 200,000 levels of stack
    // would pile up here.
    owner->StartRoutine(CountTo(200'000, count));
    EXPECT_EQ(count, 200'000);
}

struct Screen : Component {
    Routine CountFrames(std::string /*reason*/)
    {
        // Its release writes to own, a member of the screen, so the routine has to be released
        // before the screen is freed.
        const Lock lock{own, "counting"};
        for (;; ++frames)
            co_await NextFrame{};
    }

    int frames = 0;
    Trace own;
};

TEST_F(RoutineTest, AMethodRunByAnotherOwnerEndsBeforeItsOwnObjectIsFreed)
{
    const Ref<Screen> screen = stage.Add<Screen>();
    // The routine belongs to other, so making the screen's object inactive does not stop it, but
    // destroying that object does.
    const RoutineHandle handle = other->StartRoutine(screen->CountFrames("test"));
    screen->Owner()->SetActive(false);
    stage.Frame(2);
    EXPECT_EQ(screen->frames, 2);

    screen->Owner()->Destroy();
    stage.Frame();
    EXPECT_FALSE(handle.IsRunning());
}

} // namespace
} // namespace engine
