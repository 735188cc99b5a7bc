#include "client/common/BehaviourExtensions.h"
#include "client/common/CoroutineManager.h"
#include "client/spare/SafeCoroutine.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Scene.h"
#include "tests/support/Stage.h"

#include <gtest/gtest.h>

namespace {

using namespace BehaviourExtensions;

struct Tally {
    int steps = 0;
    int cleanUps = 0;
};

Routine Forever(Tally* tally, std::function<void()> eachStep = [] {})
{
    const std::shared_ptr<Tally> cleanUp(tally, [](Tally* ended) { ++ended->cleanUps; });
    while (true) {
        eachStep();
        ++tally->steps;
        co_await NextFrame{};
    }
}

struct Adder : Component {
    void Increment() { ++sum; }

    Routine AddNextFrame(int amount)
    {
        co_await NextFrame{};
        sum += amount;
    }

    int sum = 0;

    BOOST_DESCRIBE_CLASS(Adder, (Component), (Increment, AddNextFrame), (), ())
};
REGISTER_CLASS(Adder);

TEST(CoroutineManager, RunsRoutinesAcrossScenesOnceItHasWoken)
{
    Tally tally;
    Stage stage;
    EXPECT_FALSE(CoroutineManager::StartCoroutine(Forever(&tally)).IsRunning());
    CoroutineManager::StopAllCoroutines();

    stage.Add<CoroutineManager>();
    CoroutineManager::StartCoroutine(Forever(&tally));
    Scenes::Replace("Next");
    stage.Frame(2);
    CoroutineManager::StopAllCoroutines();
    stage.Frame();
    EXPECT_EQ(tally.steps, 3);
    EXPECT_EQ(tally.cleanUps, 1);
}

TEST(SafeCoroutine, EveryEndCleansEachRoutineUpOnceAndForGood)
{
    const struct {
        const char* name;
        void (*end)(Ref<Component>);
    } cases[] = {
        {"stop all", &SafeCoroutine::StopAllCoroutines},
        {"disable", [](Ref<Component> user) { user->GetComponent<SafeCoroutine>()->SetEnabled(false); }},
        {"deactivate", [](Ref<Component> user) { user->Owner()->SetActive(false); }},
        {"destroy", [](Ref<Component> user) { user->Owner()->DestroyNow(); }},
    };
    for (const auto& [name, end] : cases) {
        Tally tally;
        Stage stage;
        const Ref<Component> user = stage.Add<Component>();
        SafeCoroutine::StartCoroutine(user, Forever(&tally));
        SafeCoroutine::StartCoroutine(user, Forever(&tally, [&, end = end] {
                                          if (tally.steps == 3)
                                              end(user);
                                      }));
        stage.Frame();
        if (user) {
            user->Owner()->SetActive(true);
            user->GetComponent<SafeCoroutine>()->SetEnabled(true);
        }
        stage.Frame(2);
        EXPECT_EQ(tally.steps, 4) << name;
        EXPECT_EQ(tally.cleanUps, 2) << name;
    }
}

TEST(BehaviourExtensions, YieldWaitsAFrameOrSecondsOfGameTime)
{
    Stage stage;
    const Ref<Adder> adder = stage.Add<Adder>();
    Yield(adder, nullptr);
    Yield(adder, [&] { adder->Increment(); });
    Yield(adder, adder->AddNextFrame(10), 2);
    EXPECT_EQ(adder->sum, 0);
    stage.Frame();
    EXPECT_EQ(adder->sum, 1);

    Clock::SetTimeScale(0);
    stage.Run(3);
    Clock::SetTimeScale(1);
    stage.Run(1.9);
    EXPECT_EQ(adder->sum, 1);
    stage.Run(0.2);
    EXPECT_EQ(adder->sum, 11);
}

TEST(BehaviourExtensions, OnlyAnEnabledBehaviourStartsAnything)
{
    for (const bool enabled : {true, false}) {
        Stage stage;
        const Ref<Adder> adder = stage.Add<Adder>();
        adder->SetEnabled(enabled);
        Yield(adder, adder->AddNextFrame(100));
        EXPECT_EQ(TryStartCoroutine(adder, "AddNextFrame", 10).has_value(), enabled);
        EXPECT_EQ(TryInvoke(adder, "Increment", 0.5f), enabled);
        EXPECT_EQ(TryInvokeRepeating(adder, "Increment", 0.1f, 0.6f), enabled);
        stage.Run(1);
        EXPECT_EQ(adder->sum, enabled ? 113 : 0);
    }
}

} // namespace
