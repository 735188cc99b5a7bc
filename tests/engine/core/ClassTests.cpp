#include "engine/base/Error.h"
#include "engine/core/ControlEvent.h"
#include "engine/core/RegisterClass.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

namespace Emotes {

class Dial : public Component {
public:
    void Turn(int steps) { calls += "turn" + std::to_string(steps) + " "; }

    std::string calls;

    BOOST_DESCRIBE_CLASS(Dial, (Component), (Turn), (), ())
};

class Wheel : public Dial {
public:
    static int Twice(int number) { return 2 * number; }

private:
    void Tick() { calls += "tick "; }

    Routine Say(std::string word)
    {
        co_await NextFrame{};
        calls += word + " ";
    }

    BOOST_DESCRIBE_CLASS(Wheel, (Dial), (Twice), (), (Tick, Say))
};

REGISTER_CLASS(Wheel);

} // namespace Emotes

struct OperationTest : testing::Test {
    Stage stage;
    Ref<Emotes::Wheel> wheel = stage.Add<Emotes::Wheel>();
};

TEST_F(OperationTest, AreCalledByClassAndExactName)
{
    const Class& entry = Class::Named("Emotes.Wheel");
    const std::any three = 3;
    const std::any text = std::string("3");
    EXPECT_EQ(std::any_cast<int>(entry.Call(nullptr, "Twice", {&three, 1})), 6);
    entry.Call(wheel.Get(), "Turn", {&three, 1});
    EXPECT_EQ(wheel->calls, "turn3 ");

    EXPECT_THROW(entry.Call(wheel.Get(), "turn", {&three, 1}), LookupError);
    EXPECT_THROW(entry.Call(wheel.Get(), "Turn", {}), ArgumentError);
    EXPECT_THROW(entry.Call(wheel.Get(), "Turn", {&text, 1}), ArgumentError);
    EXPECT_THROW(entry.Call(wheel->Owner().Get(), "Turn", {&three, 1}), MissingReferenceError);
    EXPECT_THROW(Class::Named("Wheel"), LookupError);
}

TEST_F(OperationTest, ABaseClassFindsAComponentButIsNotItsExactClass)
{
    const Ref<Emotes::Dial> dial = wheel->GetComponent<Emotes::Dial>();
    EXPECT_TRUE(dial->IsExactly<Emotes::Wheel>());
    EXPECT_FALSE(dial->IsExactly<Emotes::Dial>());
}

TEST_F(OperationTest, BindingsRunBeforeListenersAndOutliveClear)
{
    ControlEvent<> click;
    click.Add([&] { wheel->calls += "listener "; });
    click.bindings = {{wheel->Owner(), "Turn", 2}, {wheel, "Misspelt"}, {wheel, "Tick"}};
    click();
    click.Clear();
    click();
    EXPECT_EQ(wheel->calls, "turn2 tick listener turn2 tick ");
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("Emotes.Wheel.Misspelt"), HasSubstr("Misspelt")));
}

TEST_F(OperationTest, DelayedCallsEndOnlyByCancellingOrDestruction)
{
    wheel->CallLater(0, "Say", std::string("soon"));
    wheel->CallRepeatedly(0.5f, 1, "Tick");
    wheel->CancelCall(wheel->CallLater(1, [&] { wheel->calls += "cancelled "; }));
    EXPECT_EQ(wheel->calls, "");
    stage.Frame(2);
    EXPECT_EQ(wheel->calls, "soon ");

    wheel->Owner()->SetActive(false);
    stage.Run(2.5);
    wheel->CancelCalls("Tick");
    stage.Run(2);
    EXPECT_EQ(wheel->calls, "soon tick tick tick ");

    bool called = false;
    wheel->CallLater(1, [&] { called = true; });
    wheel->DestroyAfter(0.5f);
    wheel->CancelAllCalls();
    wheel->CallLater(1, [&] { called = true; });
    stage.Run(2);
    EXPECT_FALSE(called);
}

TEST_F(OperationTest, WhatADroppedCallHoldsMayMakeNewCallsAsItGoes)
{
    int count = 0;
    const auto release = [&](void*) {
        for (int i = 0; i < 20; ++i)
            wheel->CallLater(0, [&] { ++count; });
    };
    const Ref<Component> cancelled = stage.Add<Component>();
    const Ref<Component> destroyed = stage.Add<Component>();
    for (const Ref<Component>& owner : {cancelled, destroyed})
        owner->CallLater(9, [held = std::shared_ptr<void>(nullptr, release)] {});
    wheel->CallLater(9, "Tick");

    cancelled->CancelAllCalls();
    destroyed->DestroyNow();
    stage.Frame(2);
    EXPECT_EQ(count, 40);
}

} // namespace
} // namespace engine
