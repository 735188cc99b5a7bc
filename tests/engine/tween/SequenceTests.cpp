#include "engine/base/Error.h"
#include "tests/engine/tween/TweenTest.h"

namespace engine {
namespace {

using SequenceTest = TweenTest;

TEST_F(SequenceTest, PlacesItsMembersAndPlaysThemOnlyThroughItself)
{
    const Tween first = MoveX(10);
    const Sequence inner = Tweens::NewSequence().Wait(0.5f).Append(MoveX(-4).By()).Call(Note("inner"));
    const Tween sequence = Tweens::NewSequence()
                               .Append(first)
                               .Join(Tweens::MoveLocal(moved, Axes::Y(3), 0.5f).Delay(0.5f))
                               .Call(Note("second"))
                               .Append(inner)
                               .Append(MoveX(50, 0))
                               .Insert(0.25f, Tweens::Wait(0).OnComplete(Note("first")))
                               .OnComplete(Note("complete"))
                               .Pause();
    first.Complete();
    stage.Run(1);
    EXPECT_EQ(X(), 0);
    EXPECT_FALSE(first.IsPlaying());

    sequence.Play();
    stage.Run(0.5);
    EXPECT_NEAR(Distance(moved->LocalPosition(), {5, 0, 0}), 0, 1e-4);
    sequence.Play();
    stage.Run(1.5);
    EXPECT_NEAR(Distance(moved->LocalPosition(), {8, 3, 0}), 0, 1e-4);
    EXPECT_EQ(notes, "first second ");
    stage.Run(0.5);
    EXPECT_EQ(X(), 50);
    EXPECT_EQ(notes, "first second inner complete ");
    EXPECT_FALSE(first.Exists());
}

TEST_F(SequenceTest, CompletingRunsTheMembersInOrderOfTime)
{
    Tweens::NewSequence()
        .Insert(1, MoveX(1).By().OnComplete(Note("b")))
        .Insert(0, MoveX(10).OnComplete(Note("a")))
        .Complete();
    EXPECT_EQ(X(), 11);
    EXPECT_EQ(notes, "a b ");
}

TEST_F(SequenceTest, EachRoundStartsFromTheFirstValuesAndOnlyForwardOnesCall)
{
    const struct {
        Looping looping;
        float inSecondRound;
        const char* notes;
    } cases[] = {{Looping::Restart, 5, "a b a b a "}, {Looping::BackAndForth, 12, "a b a "}};
    for (const auto& c : cases) {
        notes.clear();
        SetX(0);
        const Tween sequence = Tweens::NewSequence()
                                   .Call(Note("a"))
                                   .Append(MoveX(10))
                                   .Call(Note("b"))
                                   .Append(MoveX(4).By())
                                   .Forever(c.looping);
        stage.Run(2.5);
        EXPECT_NEAR(X(), c.inSecondRound, 1e-3);
        stage.Run(2);
        EXPECT_NEAR(X(), 5, 1e-3);
        EXPECT_EQ(notes, c.notes);
        sequence.Kill();
    }
}

TEST_F(SequenceTest, ItsEaseBendsTheTimeOfAllMembersAndEachCallStillComesOnce)
{
    const struct {
        Ease ease;
        float atHalf;
    } cases[] = {{Ease::InQuad, 2.5f}, {Ease::OutBounce, 7.656f}, {Ease::OutElastic, 10}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.atHalf);
        notes.clear();
        SetX(0);
        Tweens::NewSequence()
            .Append(MoveX(8, 0.8f))
            .Call(Note("late"))
            .Append(MoveX(10, 0.2f).OnBegin(Note("begin")))
            .Call(Note("last"))
            .With(c.ease)
            .OnComplete(Note("complete"));
        stage.Run(0.5);
        EXPECT_NEAR(X(), c.atHalf, 1e-3);
        stage.Run(0.5);
        EXPECT_EQ(X(), 10);
        EXPECT_EQ(notes, "late begin last complete ");
    }
}

TEST_F(SequenceTest, AnEndlessMemberKeepsItGoingUntilItIsCompleted)
{
    const Tween sequence =
        Tweens::NewSequence().Append(MoveX(10).Forever()).Call(Note("after")).OnComplete(Note("complete"));
    stage.Run(3.5);
    EXPECT_NEAR(X(), 5, 1e-3);
    sequence.Complete();
    EXPECT_EQ(X(), 10);
    EXPECT_EQ(notes, "after complete ");
}

TEST_F(SequenceTest, AnEmptyOneIsCompleteAtOnceAndRunsNoAction)
{
    const Tween empty = Tweens::NewSequence().OnComplete(Note("complete")).OnKill(Note("kill"));
    NoteEndOfWait(empty);
    EXPECT_EQ(notes, "waited ");
    stage.Frame();
    EXPECT_EQ(notes, "waited ");
    EXPECT_FALSE(empty.Exists());
}

TEST_F(SequenceTest, ACallMayPauseOrKillIt)
{
    const Sequence sequence = Tweens::NewSequence();
    sequence.Call([&] { sequence.Pause(); }).Call(Note("resumed")).Call([&] { sequence.Kill(); }).Call(Note("late"));
    stage.Run(1);
    EXPECT_EQ(notes, "");
    sequence.Play();
    stage.Run(1);
    EXPECT_EQ(notes, "resumed ");
}

TEST_F(SequenceTest, EndsQuietlyOnlyWhenAllItsMotionIsCutShort)
{
    const Ref<Transform> other = SceneObject::Create("Other")->GetTransform();
    NoteEndOfWait(Tweens::NewSequence().Append(MoveX(1)).Call(Note("cut")).Forever());
    Tweens::NewSequence().Append(MoveX(1)).Join(Tweens::Scale(other, 2, 1)).Call(Note("partly"));
    Tweens::NewSequence().Append(MoveX(1, 0.25f)).Wait(1).Call(Note("finished"));
    moved->Owner()->DestroyAfter(0.5f);
    stage.Run(2);
    EXPECT_EQ(notes, "waited partly finished ");
}

TEST_F(SequenceTest, RefusesItselfAndAnothersMember)
{
    const Sequence inner = Tweens::NewSequence();
    const Sequence outer = Tweens::NewSequence().Append(inner);
    EXPECT_THROW(inner.Append(outer), ArgumentError);
    EXPECT_THROW(Tweens::NewSequence().Append(inner), ArgumentError);
}

} // namespace
} // namespace engine
