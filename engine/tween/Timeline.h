#pragma once

#include "engine/core/Clock.h"
#include "engine/tween/Tween.h"

#include <array>
#include <optional>

namespace engine {

// What a Tween names: a delay, then rounds of some length, with actions. By itself it only takes time.
// Any action may stop, rewind or complete any timeline; the memory of an ended one lasts to the next tween step's end.
class Timeline : public Tracked {
public:
    using Moment = Tween::Moment;

    // One movement of an outermost timeline with all its members. It is void once somebody else has taken control.
    struct Pass {
        const Timeline& outermost;
        int controlCount;
        bool runsActions = true;

        bool IsVoid() const { return outermost.m_controlCount != controlCount; }
    };

    explicit Timeline(float seconds, Handle target = {});

    void SetEase(Ease, float overshoot = kUsualOvershoot);
    void SetDelay(float seconds);
    void SetRounds(int rounds, Looping);
    void SetUnscaled();
    void SetKept() { m_kept = true; }
    void BindTo(Handle target) { m_boundTo = target; }
    void SetAction(Moment moment, const Callback<>& action) { m_actions[static_cast<size_t>(moment)] = action; }

    // The work of one frame.
    void Step();
    void Pause();
    void Play();
    void Rewind();
    void Restart();
    void Complete();
    void Kill();

    bool Targets(Handle target) const { return m_target == target || m_boundTo == target; }
    virtual bool HasTarget() const { return m_target.id != 0 || m_boundTo.id != 0; }
    virtual bool HasLostTarget() const;
    bool IsComplete() const { return m_phase == Phase::Complete || IsEmpty(); }
    bool IsPlaying() const;

protected:
    float Progress(float t) const { return Eased(m_ease, t, m_overshoot); }
    bool IsLinear() const { return m_ease == Ease::Linear; }
    bool WouldCompleteAtOnce() const;
    virtual double RoundLength() const { return m_seconds; }

private:
    friend class SequenceTimeline;

    enum class Phase { Waiting, Running, Complete };

    virtual bool IsEmpty() const { return false; }
    // It was delayed, paused or put into a sequence.
    virtual void OnPutOff() {}
    // The time lies within one round, and is exactly the length at its end.
    virtual void Show(double /*time*/, double /*length*/, const Pass&) {}
    // A round is about to run forward once more.
    virtual void Repeat() {}
    virtual void ShowStart() {}
    virtual void KillMembers() {}
    virtual void EndWithCurrentRound();

    // The time counts from before the delay.
    void MoveTo(double time, const Pass&);
    bool Begin(const Pass&);
    bool ReachRound(int round, double length, const Pass&);
    void ShowRound(double time, double length, const Pass&);
    void Reset();
    // These two answer whether the movement may go on.
    bool Act(Moment, const Pass&);
    bool MayGoOn(const Pass&) const;
    void RunTo(double time);
    void RestartStopwatch();

    int Rounds() const { return m_roundsAfterCut.value_or(m_rounds); }
    bool RunsBackward() const { return m_looping == Looping::BackAndForth && m_round % 2 == 1; }
    // With the delay. Infinite for an endless one.
    double TotalLength() const;
    // The same, but what is endless counts with one round.
    double PlannedLength() const;
    virtual double PlannedRoundLength() const { return m_seconds; }

    Handle m_target;
    Handle m_boundTo;
    Ref<Timeline> m_sequence;
    double m_seconds;
    double m_delay = 0;
    Ease m_ease = Ease::Linear;
    float m_overshoot = kUsualOvershoot;
    int m_rounds = 1;
    std::optional<int> m_roundsAfterCut;
    Looping m_looping = Looping::Restart;
    TimeBase m_timeBase = TimeBase::Game;
    bool m_kept = false;

    bool m_paused = false;
    // An action on the way to the end may ask for the end again.
    bool m_isCompleting = false;
    Phase m_phase = Phase::Waiting;
    int m_round = 0;
    int m_controlCount = 0;
    Stopwatch m_stopwatch;
    double m_timeBeforeStopwatch = 0;
    std::array<Callback<>, static_cast<size_t>(Moment::Count)> m_actions;
};

} // namespace engine
