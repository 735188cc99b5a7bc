#include "engine/animation/Animator.h"
#include "engine/assets/Resources.h"
#include "engine/base/Error.h"
#include "engine/core/RegisterClass.h"
#include "tests/engine/animation/AuthoredAsset.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

constexpr std::string_view kReveal = R"({"parameters": [["CardType", -1]], "states": [
    {"name": "PackIn", "length": 0.99, "marked": true, "transitions": [
        {"to": "PackOpen", "when": [{"parameter": "TappedToContinue"}]}]},
    {"name": "PackOpen", "length": 0.49, "marked": true, "transitions": [{"to": "Empty", "afterEnd": true}]},
    {"name": "Empty", "transitions": [
        {"to": "ItemIn", "when": [{"parameter": "CardType", "is": "Above", "value": -1},
                                  {"parameter": "CardType", "is": "Below", "value": 27}]}]},
    {"name": "ItemIn", "length": 0.49, "marked": true, "transitions": [
        {"to": "LastOut", "when": [{"parameter": "TappedToContinue"}, {"parameter": "CardsRemaining", "value": 0}]},
        {"to": "ItemOut", "when": [{"parameter": "TappedToContinue", "is": "NotEqual", "value": 0}]}]},
    {"name": "ItemOut", "length": 0.24, "marked": true, "transitions": [{"to": "Empty", "afterEnd": true}]},
    {"name": "LastOut", "length": 0.24, "marked": true}]})";

struct Watcher : Component, StateObserver {
    void OnStateEntered(const AnimatorState& state) override { visits += "+" + state.name + " "; }
    void OnStateUpdated(const AnimatorState&, float time) override { normalizedTime = time; }
    void OnStateLeft(const AnimatorState& state) override { visits += "-" + state.name + " "; }

    void OnStepEnded() override
    {
        ++stepsEnded;
        onStepEnded();
    }

    void Hear(const std::string& text) { visits += text + " "; }

    std::string visits;
    float normalizedTime = 0;
    int stepsEnded = 0;
    Callback<> onStepEnded;

    BOOST_DESCRIBE_CLASS(Watcher, (Component), (Hear), (), ())
};

REGISTER_CLASS(Watcher);

class AnimatorTest : public testing::Test {
protected:
    void Use(std::string_view json) { animator->SetController(AuthoredAsset<AnimatorController>("Controller", json)); }

    int FramesToEndOfStep()
    {
        const int before = watcher->stepsEnded;
        const int64_t start = Clock::FrameCount();
        EXPECT_TRUE(stage.RunUntil([&] { return watcher->stepsEnded > before; }));
        return static_cast<int>(Clock::FrameCount() - start);
    }

    Stage stage;
    Ref<Animator> animator = stage.Add<Animator>();
    Ref<Watcher> watcher = animator->Owner()->AddComponent<Watcher>();
};

TEST_F(AnimatorTest, TheRevealReportsTheEndOfEachStepOnceAtBothSpeeds)
{
    const struct {
        int cardType;
        bool tapped;
        int remaining;
        const char* state;
        int frames;
    } steps[] = {{-1, false, 2, "PackIn", 60}, {-1, true, 2, "PackOpen", 30}, {0, false, 2, "ItemIn", 30},
                 {-1, true, 1, "ItemOut", 15}, {26, false, 1, "ItemIn", 30},  {-1, true, 0, "LastOut", 15}};
    std::string endedIn;
    watcher->onStepEnded = [&] { endedIn = animator->StateName(); };
    for (const int speed : {1, 5}) {
        Use(kReveal);
        watcher->stepsEnded = 0;
        animator->speed = static_cast<float>(speed);
        animator->Stop();
        for (int ended = 0; const auto& step : steps) {
            SCOPED_TRACE(step.state);
            animator->ExpectStep();
            animator->SetInteger("CardType", step.cardType);
            animator->SetFlag("TappedToContinue", step.tapped);
            animator->SetInteger("CardsRemaining", step.remaining);
            EXPECT_EQ(watcher->stepsEnded, ended);
            EXPECT_EQ(FramesToEndOfStep(), 1 + step.frames / speed);
            EXPECT_EQ(endedIn, step.state);
            stage.Run(2);
            EXPECT_EQ(watcher->stepsEnded, ++ended);
        }
    }
}

TEST_F(AnimatorTest, AMarkedStateThatIsLeftEarlyReportsOnLeaving)
{
    Use(kReveal);
    stage.Frame(31);
    EXPECT_NEAR(watcher->normalizedTime, 0.5f / 0.99f, 1e-4);
    animator->SetFlag("TappedToContinue", true);
    stage.Frame();
    EXPECT_EQ(watcher->stepsEnded, 1);

    animator->Stop();
    stage.Run(2);
    EXPECT_EQ(watcher->stepsEnded, 2);
    animator->Reset();
    stage.Frame(2);
    animator->Owner()->SetActive(false);
    EXPECT_EQ(watcher->stepsEnded, 3);
    EXPECT_EQ(watcher->visits, "+PackIn -PackIn +PackOpen -PackOpen +PackIn -PackIn ");
}

TEST_F(AnimatorTest, WithoutAFittingStateOrClipTheStepEndsAtOnceWithOneError)
{
    const struct {
        const char* controller;
        const char* error;
    } cases[] = {
        {nullptr, "no step to play"},
        {R"({"states": [{"name": "Idle", "transitions": [{"to": "In", "when": [{"parameter": "CardType", "value": 3}]}]},
                        {"name": "In", "length": 1, "marked": true}]})",
         "no step to play"},
        {R"({"states": [{"name": "Circle", "transitions": [{"to": "Circle", "afterEnd": true}]}]})", "no step to play"},
        {R"({"states": [{"name": "In", "marked": true}]})", "has no clip"},
    };
    for (const auto& c : cases) {
        if (c.controller)
            Use(c.controller);
        watcher->stepsEnded = 0;
        animator->ExpectStep();
        animator->SetInteger("CardType", 99);
        EXPECT_EQ(FramesToEndOfStep(), 1);
        stage.Run(1);
        EXPECT_EQ(watcher->stepsEnded, 1);
        EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr(c.error)));
    }
}

TEST_F(AnimatorTest, ATriggerIsUsedOnceAndAnOverrideBringsItsOwnLength)
{
    stage.WriteContent("resources/cheer.asset", R"({"class": "AnimationClip", "length": 0.49})");
    stage.WriteContent("resources/Player.asset", R"({"class": "AnimatorController",
        "fromAnyState": [{"to": "Cheer", "when": [{"parameter": "HomeRun"}]}],
        "states": [{"name": "Idle"}, {"name": "Cheer", "clip": "AnimationClip:cheer", "marked": true,
                                      "transitions": [{"to": "Idle", "afterEnd": true}]}]})");
    animator->SetController(Resources::Load<AnimatorController>("Player"));
    animator->Trigger("HomeRun");
    EXPECT_EQ(FramesToEndOfStep(), 31);
    stage.Run(1);
    EXPECT_EQ(watcher->visits, "+Idle -Idle +Cheer -Cheer +Idle ");

    animator->OverrideClip("cheer", AuthoredAsset<AnimationClip>("dance", R"({"length": 1.99})"));
    animator->Trigger("HomeRun");
    EXPECT_EQ(FramesToEndOfStep(), 121);
}

TEST_F(AnimatorTest, AnObserverMayStopOrDestroyTheAnimatorAsItLeavesAState)
{
    const std::function<void()> reactions[] = {[&] { animator->Stop(); }, [&] { animator->DestroyNow(); }};
    for (const auto& react : reactions) {
        Use(kReveal);
        watcher->visits.clear();
        watcher->onStepEnded = react;
        animator->SetFlag("TappedToContinue", true);
        stage.Run(1);
        EXPECT_EQ(watcher->visits, "+PackIn -PackIn ");
    }
}

TEST_F(AnimatorTest, TheEventsOfAStateComeOnceAtEachEntryAndBeforeItIsLeft)
{
    Use(R"({"states": [{"name": "Swing", "length": 0.5, "transitions": [{"to": "Swing", "afterEnd": true}], "events": [
        {"time": 0.5, "op": "Hear", "text": "end"}, {"op": "Hear", "text": "start"}]}]})");
    animator->speed = 5;
    stage.Frame(10);
    EXPECT_EQ(watcher->visits, "+Swing start end -Swing +Swing start ");
}

TEST_F(AnimatorTest, AControllerWithATransitionToNowhereIsRefused)
{
    EXPECT_THROW(Use(R"({"states": [{"name": "A", "transitions": [{"to": "B"}]}]})"), FormatError);
}

} // namespace
} // namespace engine
