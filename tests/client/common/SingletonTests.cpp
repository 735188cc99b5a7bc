#include "client/common/Singleton.h"
#include "client/common/VantorSingleton.h"
#include "tests/support/Stage.h"

#include <gtest/gtest.h>

namespace {

struct Bar : Singleton<Bar> {
    explicit Bar(std::string* calls)
        : calls(calls)
    {}

    void OnAwake() override { *calls += "awake "; }

    std::string* calls;
};

struct Manager : PersistentSingleton<Manager> {};

struct Lazy : Vantor::Singleton<Lazy> {
    void OnWake() override { instanceAtWake = Instance(); }

    Ref<Lazy> instanceAtWake;
};

TEST(Singleton, TheFirstToWakeWinsUntilItIsDestroyed)
{
    std::string calls;
    Stage stage;
    Bar::InstanceSet.Add([&] { calls += Bar::s_InstanceExists() ? "set " : "early "; });
    const Ref<Bar> first = stage.Add<Bar>(&calls);
    const Ref<SceneObject> copy = stage.Add<Bar>(&calls)->Owner();
    stage.Frame();
    EXPECT_FALSE(copy);
    EXPECT_TRUE(first);
    EXPECT_EQ(Bar::Instance(), first);
    EXPECT_EQ(calls, "set awake ");

    Scenes::Replace("Next");
    EXPECT_FALSE(Bar::s_InstanceExists());
    const Ref<Bar> successor = stage.Add<Bar>(&calls);
    EXPECT_EQ(Bar::Instance(), successor);
    EXPECT_EQ(calls, "set awake set awake ");

    stage.Restart();
    EXPECT_TRUE(Bar::InstanceSet.IsEmpty());
}

TEST(PersistentSingleton, OutlivesItsSceneAndTheCopyInTheNext)
{
    Stage stage;
    const Ref<Manager> first = stage.Add<Manager>();
    Scenes::Replace("Next");
    const Ref<Manager> copy = stage.Add<Manager>();
    stage.Frame();
    EXPECT_TRUE(first);
    EXPECT_FALSE(copy);
    EXPECT_EQ(Manager::Instance(), first);
}

TEST(VantorSingleton, IsMadeOnceAndNotAgainAfterItsEnd)
{
    Stage stage;
    const Ref<Lazy> made = Lazy::Instance();
    Scenes::Replace("Next");
    EXPECT_EQ(Lazy::Instance(), made);
    EXPECT_EQ(made->instanceAtWake, made);
    EXPECT_EQ(made->Name(), "Lazy (Singleton)");

    made->Owner()->DestroyNow();
    EXPECT_FALSE(Lazy::Instance());
    EXPECT_EQ(stage.LogEntries().back().text,
              "[Common] [Singleton] Instance 'Lazy' already destroyed. Returning null.");

    stage.Restart();
    const Ref<Lazy> placed = stage.Add<Lazy>();
    EXPECT_EQ(Lazy::Instance(), placed);
    EXPECT_EQ(Scenes::Roots().size(), 1u);
}

} // namespace
