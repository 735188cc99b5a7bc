#pragma once

#include "engine/base/Event.h"
#include "engine/tween/Ease.h"

namespace engine {

class Timeline;

BOOST_DEFINE_ENUM_CLASS(Looping, Restart, BackAndForth)

// Names a tween that Tweens.h has made. Copies name the same one; an empty or ended one does nothing.
// A tween plays by itself, goes on while its target is inactive and ends quietly when its target is destroyed.
class Tween {
public:
    static constexpr int kEndless = -1;

    Tween() = default;
    explicit Tween(Ref<Timeline> timeline)
        : m_timeline(timeline)
    {}

    // These settings belong in the statement that makes the tween, and before it joins a sequence.

    // The given value is the start, and is written now; the end is the value held until now. If that value is still the
    // work of an earlier From on the same property, the end is that one's.
    Tween From() const;
    // The given value counts from the one held when the tween begins.
    Tween By() const;
    // A rotation turns by the whole difference of its angles, not the shortest way. By implies it.
    Tween FullTurns() const;
    Tween With(Ease, float overshoot = kUsualOvershoot) const;
    Tween Delay(float seconds) const;
    Tween Loop(int rounds, Looping = Looping::Restart) const;
    Tween Forever(Looping looping = Looping::Restart) const { return Loop(kEndless, looping); }
    // Ignores the time scale.
    Tween Unscaled() const;
    // Outlasts its completion, so that it can be restarted.
    Tween Keep() const;
    // One more target: the tween ends with it, and Tweens::KillAll finds it there.
    Tween BoundTo(Ref<const Tracked>) const;

    // Each action is a function, or an owner with its method or lambda, and replaces an earlier one of its kind. It
    // runs behind the error border, and not at all once its owner or the tween's target is destroyed.
    // clang-format off
    // After the delay.
    template<class... A> Tween OnBegin(A... action) const { return On(Moment::Begin, Callback<>(action...)); }
    // At the start of each round, the first one too.
    template<class... A> Tween OnRound(A... action) const { return On(Moment::Round, Callback<>(action...)); }
    template<class... A> Tween OnStep(A... action) const { return On(Moment::Step, Callback<>(action...)); }
    template<class... A> Tween OnComplete(A... action) const { return On(Moment::Complete, Callback<>(action...)); }
    // When it ceases to exist: by Kill, or after its completion.
    template<class... A> Tween OnKill(A... action) const { return On(Moment::Kill, Callback<>(action...)); }
    // clang-format on

    // A member of a sequence plays only through it, and obeys none of these but Kill.
    Tween Pause() const;
    Tween Play() const;
    // Back to the start value, where it waits for Play.
    void Rewind() const;
    void Restart() const;
    // Stays where it is, without the completion action.
    void Kill() const;
    // The end value and the actions on the way there, inside the call. An endless one ends with its current round.
    void Complete() const;

    bool Exists() const;
    bool IsPlaying() const;
    // A routine that awaits it goes on when it completes, is killed or loses its target.
    bool KeepWaiting() const;

    enum class Moment { Begin, Round, Step, Complete, Kill, Count };

private:
    friend class Sequence;

    Tween On(Moment, const Callback<>&) const;

    Ref<Timeline> m_timeline;
};

// Tweens on one clock. Fill it in the frame that makes it, or pause it: an empty one is complete and runs no action.
// It ends quietly when its members are cut short because all their targets are destroyed.
class Sequence : public Tween {
public:
    using Tween::Tween;

    // After all that it holds so far. An endless member counts with one round, and keeps the sequence from ending.
    Sequence Append(Tween) const;
    // Together with what was appended last.
    Sequence Join(Tween) const;
    Sequence Insert(float seconds, Tween) const;
    Sequence Wait(float seconds) const;

    template<class... A>
    Sequence Call(A... action) const
    {
        return AppendAction(Callback<>(action...));
    }

private:
    Sequence AppendAction(const Callback<>&) const;
};

} // namespace engine
