/*
 * Turns calls on a tween's name into calls on the timeline behind it. Settings and orders pass
 * through Tell, which does nothing for an empty name and otherwise hands the same name back for
 * chaining. The questions ask the timeline directly, after testing that there is one. Sequence
 * adds members through Tell too, but returns itself, since Tell gives back a plain Tween.
 */
#include "engine/tween/Tween.h"

#include "engine/base/Error.h"
#include "engine/tween/SequenceTimeline.h"
#include "engine/tween/Tweens.h"
#include "engine/tween/ValueTimeline.h"

namespace engine {

namespace {

// The cast is the check that a setting fits: From needs a ValueTimeline, so on a plain Wait it
// throws ArgumentError.
template<class T, class... Parameters, class... Args>
Tween Tell(Ref<Timeline> timeline, void (T::*method)(Parameters...), Args&&... args)
{
    if (!timeline)
        return {};
    T* receiver = dynamic_cast<T*>(timeline.Get());
    if (!receiver)
        throw ArgumentError("This kind of tween does not have that setting");
    (receiver->*method)(args...);
    return Tween(timeline);
}

} // namespace

Tween Tween::From() const
{
    return Tell(m_timeline, &ValueTimeline::SetFrom);
}

Tween Tween::By() const
{
    return Tell(m_timeline, &ValueTimeline::SetRelative);
}

Tween Tween::FullTurns() const
{
    return Tell(m_timeline, &ValueTimeline::SetShortestTurn, false);
}

Tween Tween::With(Ease ease, float overshoot) const
{
    return Tell(m_timeline, &Timeline::SetEase, ease, overshoot);
}

Tween Tween::Delay(float seconds) const
{
    return Tell(m_timeline, &Timeline::SetDelay, seconds);
}

Tween Tween::Loop(int rounds, Looping looping) const
{
    return Tell(m_timeline, &Timeline::SetRounds, rounds, looping);
}

Tween Tween::Unscaled() const
{
    return Tell(m_timeline, &Timeline::SetUnscaled);
}

Tween Tween::Keep() const
{
    return Tell(m_timeline, &Timeline::SetKept);
}

Tween Tween::BoundTo(Ref<const Tracked> target) const
{
    return Tell(m_timeline, &Timeline::BindTo, target.GetHandle());
}

Tween Tween::On(Moment moment, const Callback<>& action) const
{
    return Tell(m_timeline, &Timeline::SetAction, moment, action);
}

Tween Tween::Pause() const
{
    return Tell(m_timeline, &Timeline::Pause);
}

Tween Tween::Play() const
{
    return Tell(m_timeline, &Timeline::Play);
}

void Tween::Rewind() const
{
    Tell(m_timeline, &Timeline::Rewind);
}

void Tween::Restart() const
{
    Tell(m_timeline, &Timeline::Restart);
}

void Tween::Kill() const
{
    Tell(m_timeline, &Timeline::Kill);
}

void Tween::Complete() const
{
    Tell(m_timeline, &Timeline::Complete);
}

bool Tween::Exists() const
{
    // The timeline may still be in memory after its target is gone, so the reference alone is not
    // enough.
    return m_timeline && !m_timeline->HasLostTarget();
}

bool Tween::IsPlaying() const
{
    return m_timeline && m_timeline->IsPlaying();
}

bool Tween::KeepWaiting() const
{
    // A kept tween still exists after its completion, so existence alone would keep a routine
    // waiting.
    return Exists() && !m_timeline->IsComplete();
}

Sequence Sequence::Append(Tween member) const
{
    // Tell tests the sequence's own reference, not the member's, so an empty member is caught
    // before it is dereferenced.
    if (member.m_timeline)
        Tell(m_timeline, &SequenceTimeline::Append, *member.m_timeline);
    return *this;
}

Sequence Sequence::Join(Tween member) const
{
    if (member.m_timeline)
        Tell(m_timeline, &SequenceTimeline::Join, *member.m_timeline);
    return *this;
}

Sequence Sequence::Insert(float seconds, Tween member) const
{
    if (member.m_timeline)
        Tell(m_timeline, &SequenceTimeline::Insert, seconds, *member.m_timeline);
    return *this;
}

Sequence Sequence::Wait(float seconds) const
{
    // For an empty sequence no wait is made, as it would have nothing to join and would run on its
    // own.
    return m_timeline ? Append(Tweens::Wait(seconds)) : *this;
}

Sequence Sequence::AppendAction(const Callback<>& action) const
{
    // The action is the completion of a member of no length, which gives it a place in the order.
    return m_timeline ? Append(Tweens::Wait(0).OnComplete(action)) : *this;
}

} // namespace engine
