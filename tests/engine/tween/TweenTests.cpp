#include "engine/base/Error.h"
#include "tests/engine/math/Near.h"
#include "tests/engine/tween/TweenTest.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

TEST_F(TweenTest, ValueAfterNoneHalfAndAllOfASecond)
{
    const auto halfGrown = [&] {
        MoveX(0).From();
        stage.Run(0.5);
    };
    const struct {
        const char* name;
        std::function<void()> call;
        float atOnce, half, full;
    } cases[] = {
        {"to", [&] { MoveX(20); }, 10, 15, 20},
        {"usual ease", [&] { Tweens::MoveLocal(moved, Axes::X(20), 1); }, 10, 17.5f, 20},
        {"by", [&] { MoveX(20).By(); }, 10, 20, 30},
        {"start read after the delay", [&] { MoveX(4, 0.5f).By().Delay(0.5f), SetX(1); }, 1, 1, 5},
        {"from", [&] { MoveX(0).From(); }, 0, 5, 10},
        {"from, relative", [&] { MoveX(4).From().By(); }, 14, 12, 10},
        {"from, delayed", [&] { MoveX(0, 0.5f).From().Delay(0.5f); }, 0, 0, 10},
        {"from, paused", [&] { MoveX(0).From().Pause(); }, 0, 0, 0},
        {"from twice at once", [&] { MoveX(0).From(), MoveX(0).From(); }, 0, 5, 10},
        {"from twice, half grown", [&] { halfGrown(), MoveX(0).From(); }, 0, 5, 10},
        {"from twice, written between", [&] { halfGrown(), SetX(8), MoveX(0).From(); }, 0, 4, 8},
        {"the later one writes last", [&] { MoveX(20), MoveX(0, 0.5f).From(); }, 0, 10, 20},
        {"no duration", [&] { MoveX(20, 0); }, 20, 20, 20},
        {"no duration, by", [&] { MoveX(20, 0).By(); }, 30, 30, 30},
        {"no duration, from", [&] { MoveX(20, 0).From(); }, 10, 10, 10},
        {"no duration, delayed", [&] { MoveX(20, 0).Delay(0.75f); }, 10, 10, 20},
        {"rounds", [&] { MoveX(20, 0.4f).Loop(2); }, 10, 12.5f, 20},
        {"back and forth", [&] { MoveX(20, 0.4f).Loop(2, Looping::BackAndForth); }, 10, 17.5f, 10},
        {"endless", [&] { MoveX(20, 0.4f).Forever(); }, 10, 12.5f, 15},
        {"endless, no duration", [&] { MoveX(20, 0).Forever(); }, 20, 20, 20},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        Tweens::KillAll(moved);
        SetX(10);
        c.call();
        EXPECT_EQ(X(), c.atOnce);
        stage.Run(0.5);
        EXPECT_NEAR(X(), c.half, 1e-3);
        stage.Run(0.5);
        EXPECT_NEAR(X(), c.full, 1e-3);
    }
}

TEST_F(TweenTest, EachWayToEndHasItsValueAndActionsAndEndsTheWait)
{
    const struct {
        const char* name;
        int rounds;
        std::function<void(Tween)> end;
        float x;
        const char* notes;
    } cases[] = {
        {"runs out", 1, [&](Tween) { stage.Run(0.5); }, 10, "complete kill waited "},
        {"kill", 1, [](Tween tween) { tween.Kill(); }, 5, "kill waited "},
        {"kill by target", 1, [&](Tween) { Tweens::KillAll(moved); }, 5, "kill waited "},
        {"complete", 1, [](Tween tween) { tween.Complete(); }, 10, "complete kill waited "},
        {"complete, endless", Tween::kEndless, [&](Tween) { Tweens::CompleteAll(moved); }, 10, "complete kill waited "},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        notes.clear();
        SetX(0);
        const Tween tween = MoveX(10).Loop(c.rounds).OnComplete(Note("complete")).OnKill(Note("kill"));
        NoteEndOfWait(tween);
        stage.Run(0.5);
        c.end(tween);
        EXPECT_NEAR(X(), c.x, 1e-4);
        EXPECT_FALSE(tween.Exists());
        stage.Frame();
        tween.Restart();
        tween.Complete();
        stage.Frame();
        EXPECT_NEAR(X(), c.x, 1e-4);
        EXPECT_EQ(notes, c.notes);
    }
}

TEST_F(TweenTest, GoesOnWhileHiddenAndEndsQuietlyWithItsTarget)
{
    moved->Owner()->SetActive(false);
    MoveX(10).OnComplete(Note("complete"));
    stage.Run(1);
    EXPECT_EQ(X(), 10);

    NoteEndOfWait(MoveX(0).OnStep([&] { moved->Owner()->DestroyNow(); }).OnComplete(Note("late")).OnKill(Note("late")));
    NoteEndOfWait(MoveX(0).Pause());
    stage.Run(2);
    EXPECT_EQ(notes, "complete waited waited ");
    EXPECT_THROW(MoveX(1), MissingReferenceError);
}

TEST_F(TweenTest, ActionsComeInOrderAndNoRoundIsSkipped)
{
    MoveX(10, 0.001f)
        .Delay(0.5f)
        .Loop(3)
        .OnBegin(Note("begin"))
        .OnRound(Note("round"))
        .OnStep(Note("step"))
        .OnComplete(Note("complete"));
    stage.Frame(29);
    EXPECT_EQ(notes, "");
    stage.Frame(2);
    EXPECT_EQ(notes, "begin round step round round step complete ");

    notes.clear();
    MoveX(1, 0).OnComplete(Note("instant"));
    EXPECT_EQ(notes, "");
    stage.Frame();
    EXPECT_EQ(notes, "instant ");
}

TEST_F(TweenTest, AnActionThatFailsOrLostItsOwnerDisturbsNothing)
{
    const Ref<Component> owner = stage.Add<Component>();
    Tweens::Wait(0.1f).OnComplete(owner.Get(), [&] { notes += "ownerless "; });
    Tweens::Number(0, 1, 0.1f, {owner.Get(), [&](float) { notes += "ownerless "; }}).OnComplete(Note("ownerless"));
    MoveX(10, 0.1f).OnBegin([] { throw Error("broken"); }).OnComplete(Note("complete"));
    owner->DestroyNow();
    stage.Run(0.1);
    EXPECT_EQ(notes, "complete ");
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("broken")));
}

TEST_F(TweenTest, AnActionMayControlItsOwnTween)
{
    int runs = 0;
    const Tween again = MoveX(10, 0.5f);
    again.OnComplete([&] { ++runs < 3 ? again.Restart() : Tweens::KillAll(moved); });
    const Tween killed = Tweens::Wait(0).OnComplete(Note("late"));
    killed.OnBegin([&] { killed.Kill(); });
    const Tween hurried = Tweens::Wait(9).OnComplete(Note("once"));
    hurried.OnStep([&] { hurried.Complete(); });
    stage.Run(2);
    EXPECT_EQ(runs, 3);
    EXPECT_EQ(notes, "once ");
}

TEST_F(TweenTest, PausesRewindsAndRestarts)
{
    const Tween tween = MoveX(10).Keep();
    stage.Run(0.25);
    Tweens::PauseAll(moved);
    stage.Run(5);
    EXPECT_FALSE(Tweens::AnyPlaying(moved));
    EXPECT_TRUE(tween.KeepWaiting());
    tween.Play().Play();
    stage.Run(0.25);
    EXPECT_NEAR(X(), 5, 1e-4);

    tween.Rewind();
    stage.Run(1);
    EXPECT_EQ(X(), 0);
    tween.Play();
    stage.Run(1);
    EXPECT_TRUE(tween.Exists());
    EXPECT_FALSE(tween.KeepWaiting());
    tween.Restart();
    stage.Run(0.5);
    EXPECT_NEAR(X(), 5, 1e-4);
    EXPECT_TRUE(tween.IsPlaying());
}

TEST_F(TweenTest, AllOfATargetAreRewoundPlayedAndRestartedTogether)
{
    const auto positionAfter = [&](void (*order)(Ref<const Tracked>)) {
        order(moved);
        stage.Run(0.25);
        return moved->LocalPosition();
    };
    MoveX(8);
    Tweens::MoveLocal(moved, Axes::Y(4), 1).With(Ease::Linear);
    stage.Run(0.5);
    EXPECT_THAT(positionAfter(Tweens::RestartAll), IsNear(Vector3{2, 1, 0}));
    EXPECT_THAT(positionAfter(Tweens::RewindAll), IsNear(Vector3{0, 0, 0}));
    EXPECT_THAT(positionAfter(Tweens::PlayAll), IsNear(Vector3{2, 1, 0}));
}

TEST_F(TweenTest, AtTimeScaleZeroOnlyUnscaledOnesMove)
{
    Clock::SetTimeScale(0);
    MoveX(10);
    Tweens::MoveLocal(moved, Axes::Y(7), 1).Unscaled();
    Tweens::Wait(1).OnComplete(Note("scaled"));
    Tweens::Wait(1).Unscaled().OnComplete(Note("unscaled"));
    stage.Run(1);
    EXPECT_EQ(moved->LocalPosition(), (Vector3{0, 7, 0}));
    EXPECT_EQ(notes, "unscaled ");
}

Routine ReadAfter(float seconds, Ref<Transform> transform, float* x)
{
    co_await Seconds{seconds};
    *x = transform->LocalPosition().x;
}

TEST_F(TweenTest, AWaitOfEqualLengthSeesTheExactEndValue)
{
    for (const float seconds : {0.1f, 0.1334f, 0.3f, 0.35f, 1.7f}) {
        float seen = -1;
        const Tween tween = Tweens::MoveLocal(moved, Axes::X(seconds / 3), seconds).With(Ease::OutElastic);
        stage.Add<Component>()->StartRoutine(ReadAfter(seconds, moved, &seen));
        ASSERT_TRUE(stage.RunUntil([&] { return !tween.Exists(); }));
        EXPECT_EQ(seen, seconds / 3);
    }
}

} // namespace
} // namespace engine
