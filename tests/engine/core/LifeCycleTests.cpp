#include "engine/base/Error.h"
#include "engine/core/RectTransform.h"
#include "engine/core/Scene.h"
#include "tests/engine/core/Probe.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

#include <thread>

namespace engine {
namespace {

using testing::ElementsAre;

struct LifeCycleTest : testing::Test {
    LifeCycleTest()
    {
        parent = Probe::On(SceneObject::CreateDormant("p"), trace);
        child = Probe::On(SceneObject::Create("c", parent->Owner()), trace);
    }

    void Load() { parent->Owner()->SetParent(nullptr); }

    void LoadAndStart()
    {
        Load();
        stage.Frame();
        trace.Take();
    }

    Trace trace;
    Stage stage;
    Ref<Probe> parent;
    Ref<Probe> child;
};

TEST_F(LifeCycleTest, AllWakesOfALoadComeBeforeItsEnables)
{
    EXPECT_EQ(trace.Take(), "");
    Load();
    EXPECT_EQ(trace.Take(), "p.wake c.wake p.enable c.enable");
    stage.Frame(2);
    EXPECT_EQ(trace.Take(), "p.start c.start p.update c.update p.late c.late p.update c.update p.late c.late");

    parent->Owner()->SetActive(false);
    parent->Owner()->SetActive(false);
    stage.Frame();
    parent->Owner()->SetActive(true);
    parent->Owner()->DestroyNow();
    EXPECT_EQ(trace.Take(), "p.disable c.disable p.enable c.enable p.disable c.disable p.destroy c.destroy");
}

TEST_F(LifeCycleTest, ADisabledComponentWakesButStartsOnlyOnceEnabled)
{
    parent->SetEnabled(false);
    child->Owner()->SetActive(false);
    Load();
    stage.Frame();
    EXPECT_EQ(trace.Take(), "p.wake");

    parent->SetEnabled(true);
    stage.Frame();
    parent->Owner()->DestroyNow();
    EXPECT_EQ(trace.Take(), "p.enable p.start p.update p.late p.disable p.destroy");
}

TEST_F(LifeCycleTest, AStartHookThatCopiesItsOwnObjectEndsInOneError)
{
    std::function<void()> makeCopy = [&] { Probe::On(SceneObject::Create("copy"), trace)->during["start"] = makeCopy; };
    makeCopy();
    stage.Frame(3);
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(testing::HasSubstr("'copy'")));
}

TEST_F(LifeCycleTest, AHookMaySwitchItsOwnObjectOff)
{
    parent->during["enable"] = [&] { parent->Owner()->SetActive(false); };
    Load();
    stage.Frame();
    EXPECT_EQ(trace.Take(), "p.wake c.wake p.enable p.disable");
}

TEST_F(LifeCycleTest, ASurplusCopyLeavesNoTraceButItsWake)
{
    parent->during["wake"] = [&] {
        parent->Owner()->Destroy();
        parent->Owner()->KeepAcrossScenes();
    };
    Load();
    stage.Frame();
    EXPECT_EQ(trace.Take(), "p.wake p.destroy");
    EXPECT_FALSE(parent);
}

TEST_F(LifeCycleTest, AnObjectMadeDuringTheUpdatesGetsItsFirstOneNextFrame)
{
    LoadAndStart();
    child->SetEnabled(false);
    parent->during["update"] = [&] {
        if (parent->Owner()->ChildCount() == 1)
            Probe::On(SceneObject::Create("n", parent->Owner()), trace);
    };
    stage.Frame(2);
    EXPECT_EQ(trace.Take(), "c.disable p.update n.wake n.enable p.late n.start p.update n.update p.late n.late");
}

TEST_F(LifeCycleTest, AnErrorInAHookDisturbsNobodyElse)
{
    LoadAndStart();
    parent->during["update"] = [] { throw Error("broken"); };
    stage.Frame(2);
    EXPECT_EQ(trace.Take(), "p.update c.update p.late c.late p.update c.update p.late c.late");
    EXPECT_THAT(stage.TakeErrors(), ElementsAre("Error: broken", "Error: broken"));
}

TEST_F(LifeCycleTest, AHookMayReplaceTheSceneThatItRunsIn)
{
    LoadAndStart();
    const Ref<Probe> kept = Probe::On(SceneObject::Create("k"), trace);
    kept->Owner()->KeepAcrossScenes();
    child->Owner()->KeepAcrossScenes();
    child->during["destroy"] = [&] { Probe::On(SceneObject::Create("x"), trace); };
    parent->during["update"] = [&] {
        Scenes::Replace("Next");
        trace.Add("runs-on");
    };
    trace.Take();

    stage.Frame();
    EXPECT_EQ(trace.Take(), "k.start p.update p.disable c.disable p.destroy c.destroy x.wake x.enable x.disable "
                            "x.destroy runs-on k.update k.late");
    EXPECT_EQ(Scenes::Active()->Name(), "Next");
    EXPECT_EQ(Scenes::Roots(), std::vector{kept->Owner()});
    EXPECT_EQ(Clock::SceneTime(), 0);
}

TEST_F(LifeCycleTest, AChildMovedOutOfADyingTreeLivesOn)
{
    LoadAndStart();
    parent->during["destroy"] = [&] { child->Owner()->SetParent(nullptr); };
    parent->Owner()->DestroyNow();
    stage.Frame();
    EXPECT_EQ(trace.Take(), "p.disable c.disable p.destroy c.enable c.update c.late");
}

TEST_F(LifeCycleTest, AnObjectMovedIntoADyingTreeIsClosedWithIt)
{
    const Ref<Probe> late = Probe::On(SceneObject::Create("n"), trace);
    LoadAndStart();
    child->during["destroy"] = [&] { late->Owner()->SetParent(parent->Owner()); };
    parent->Owner()->DestroyNow();
    stage.Frame(2);
    EXPECT_EQ(trace.Take(), "p.disable c.disable p.destroy c.destroy n.disable n.destroy");
}

TEST_F(LifeCycleTest, AComponentThatWasToldItsEndIsNotSavedWithItsObject)
{
    LoadAndStart();
    const Ref<SceneObject> saved = child->Owner();
    child->during["destroy"] = [&] { saved->SetParent(nullptr); };
    parent->Owner()->Destroy();
    stage.Frame();
    EXPECT_TRUE(saved);
    EXPECT_FALSE(child);
}

struct Ear : Component {
    void OnChildResized() override { heard(); }

    std::function<void()> heard = [] {};
};

TEST_F(LifeCycleTest, AComponentThatWasToldItsEndIsDyingAlsoForThoseToWhomItsObjectComes)
{
    const Ref<Probe> closed = Probe::On(SceneObject::Create("s", parent->Owner(), TransformKind::Rect), trace);
    closed->Owner()->GetRectTransform()->SetAnchorMax({1, 1});
    const Ref<Ear> ear = SceneObject::Create("screen", {}, TransformKind::Rect)->AddComponent<Ear>();
    ear->Owner()->GetRectTransform()->SetSizeDelta({9, 9});
    LoadAndStart();
    std::optional<bool> isDying;
    ear->heard = [&] { isDying = closed->IsBeingDestroyed(); };
    closed->during["destroy"] = [&] { closed->Owner()->SetParent(ear->Owner()); };
    parent->Owner()->Destroy();
    stage.Frame();
    EXPECT_EQ(isDying, true);
}

TEST_F(LifeCycleTest, NoFrameRunsInAPause)
{
    LoadAndStart();
    Engine::Current().SetPaused(true);
    Engine::Current().SetPaused(true);
    const double gameTime = Clock::GameTime();
    const double realTime = Clock::RealTime();
    stage.Run(1000);
    Engine::Current().SetPaused(false);

    EXPECT_EQ(trace.Take(), "p.pause c.pause p.resume c.resume");
    EXPECT_EQ(Clock::GameTime(), gameTime);
    EXPECT_NEAR(Clock::RealTime() - realTime, 1000, 1e-6);
}

TEST_F(LifeCycleTest, QuitHooksComeBeforeEverythingIsClosed)
{
    LoadAndStart();
    parent->Owner()->KeepAcrossScenes();
    stage.Restart();
    EXPECT_EQ(trace.Take(), "p.quit c.quit p.disable c.disable p.destroy c.destroy");
    EXPECT_FALSE(parent);
}

TEST_F(LifeCycleTest, WorkAndErrorsOfOtherThreadsArriveBeforeTheStarts)
{
    Load();
    trace.Take();
    std::thread([&] {
        Log::Exception(std::make_exception_ptr(Error("far away")));
        Engine::Post([&] { trace.Add("posted"); });
    }).join();
    EXPECT_THAT(stage.TakeErrors(), ElementsAre());

    stage.Frame();
    EXPECT_THAT(trace.Take(), testing::StartsWith("posted p.start"));
    EXPECT_THAT(stage.TakeErrors(), ElementsAre("Error: far away"));
}

TEST_F(LifeCycleTest, WorkPostedWhileAnEngineEndsDoesNotReachTheNextOne)
{
    Engine::Current().AtEnd([] { Engine::Post([] { throw Error("from the last run"); }); });
    stage.Restart();
    stage.Frame();
    EXPECT_THAT(stage.TakeErrors(), ElementsAre());
}

} // namespace
} // namespace engine
