/*
 * Carries a tween or a sequence through its delay, rounds and actions. Step hands the stopwatch's
 * time to RunTo and on to MoveTo, which finds the phase and the round and calls Show for the
 * values. A timeline in a sequence ignores Step and is moved by the sequence instead. An action
 * may pause, rewind or kill the timeline that runs it, so a pass asks MayGoOn before it continues.
 */
#include "engine/tween/Timeline.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace engine {

namespace {

// Also turns "not a number" into 0.
double NotNegative(float seconds)
{
    return seconds > 0 ? seconds : 0;
}

bool IsGone(Handle target)
{
    return target.id != 0 && !target.IsAlive();
}

int RoundAt(double time, double length)
{
    if (length == 0 || time < length / 2)
        return 0;
    const int round = static_cast<int>(time / length);
    // The division may land a hair below a whole number: 0.3 / 0.1 is cut to 2. So the next
    // boundary is tested as well.
    return Stopwatch::Reaches(time, (round + 1) * length) ? round + 1 : round;
}

} // namespace

Timeline::Timeline(float seconds, Handle target)
    : m_target(target)
    , m_seconds(NotNegative(seconds))
{}

void Timeline::SetEase(Ease ease, float overshoot)
{
    m_ease = ease;
    m_overshoot = overshoot;
}

void Timeline::SetDelay(float seconds)
{
    m_delay = NotNegative(seconds);
    if (m_delay > 0)
        OnPutOff();
}

void Timeline::SetRounds(int rounds, Looping looping)
{
    m_rounds = rounds < 0 ? Tween::kEndless : std::max(rounds, 1);
    m_looping = looping;
}

void Timeline::SetUnscaled()
{
    m_timeBase = TimeBase::Real;
    RestartStopwatch();
}

void Timeline::Step()
{
    if (m_sequence || !IsAlive())
        return;
    if (HasLostTarget())
        Kill();
    else if (!m_paused && m_phase != Phase::Complete)
        RunTo(m_timeBeforeStopwatch + m_stopwatch.Elapsed());
}

void Timeline::Pause()
{
    if (m_sequence || m_paused)
        return;
    ++m_controlCount;
    // Comes before the flag is set, because elapsed time is added only while not paused. Play
    // keeps the same order, so that the pause itself is not counted.
    RestartStopwatch();
    m_paused = true;
    OnPutOff();
}

void Timeline::Play()
{
    if (!m_paused)
        return;
    RestartStopwatch();
    m_paused = false;
}

void Timeline::Rewind()
{
    if (m_sequence)
        return;
    Pause();
    // Pause returns early if the timeline was paused already, but a pass under way must still end.
    ++m_controlCount;
    m_timeBeforeStopwatch = 0;
    Reset();
}

void Timeline::Restart()
{
    Rewind();
    Play();
}

void Timeline::Complete()
{
    if (m_sequence || m_phase == Phase::Complete || m_isCompleting)
        return;
    ++m_controlCount;
    // Makes an endless length finite: cut in round 2, counted from 0, the timeline has 3 rounds.
    EndWithCurrentRound();
    m_timeBeforeStopwatch = TotalLength();
    m_isCompleting = true;
    RunTo(m_timeBeforeStopwatch);
    m_isCompleting = false;
}

void Timeline::Kill()
{
    if (!IsAlive())
        return;
    // Asked before anything is torn down. A timeline whose target is gone ends without its action.
    const bool quietly = HasLostTarget();
    ++m_controlCount;
    Expire();
    KillMembers();
    if (!quietly)
        Guard(m_actions[static_cast<size_t>(Moment::Kill)]);
}

bool Timeline::HasLostTarget() const
{
    return IsGone(m_target) || IsGone(m_boundTo);
}

bool Timeline::IsPlaying() const
{
    if (IsComplete() || HasLostTarget())
        return false;
    return m_sequence ? m_sequence->IsPlaying() : !m_paused;
}

bool Timeline::WouldCompleteAtOnce() const
{
    return m_seconds == 0 && m_delay == 0 && m_phase == Phase::Waiting && !m_paused && !m_sequence;
}

void Timeline::EndWithCurrentRound()
{
    if (std::isinf(TotalLength()))
        m_roundsAfterCut = m_round + 1;
}

void Timeline::RunTo(double time)
{
    if (IsEmpty()) {
        // There is nothing to play, so not even the kill action runs.
        m_actions = {};
        return Kill();
    }
    MoveTo(time, {*this, m_controlCount});
    if (m_phase == Phase::Complete && !m_kept)
        Kill();
}

void Timeline::MoveTo(double time, const Pass& pass)
{
    if (!Stopwatch::Reaches(time, m_delay))
        return Reset();
    if (IsEmpty() || HasLostTarget() || (m_phase == Phase::Waiting && !Begin(pass)))
        return;

    // With a delay of 1, a length of 2 and 3 rounds, time 4 is 1 second into round 1, counted from
    // 0, and time 7 is the end.
    time -= m_delay;
    const double length = RoundLength();
    const bool isOver = Rounds() != Tween::kEndless && Stopwatch::Reaches(time, length * Rounds());
    if (isOver && m_phase == Phase::Complete)
        return;
    m_phase = Phase::Running;
    if (!ReachRound(isOver ? Rounds() - 1 : RoundAt(time, length), length, pass))
        return;

    // An endless member makes the length infinite, and 0 times infinity is not a number.
    const double roundStart = m_round == 0 ? 0 : m_round * length;
    ShowRound(isOver ? length : std::clamp(time - roundStart, 0.0, length), length, pass);
    // An action of a member may have made a sequence longer.
    if (!Act(Moment::Step, pass) || !isOver || RoundLength() > length)
        return;
    m_phase = Phase::Complete;
    Act(Moment::Complete, pass);
}

bool Timeline::Begin(const Pass& pass)
{
    m_phase = Phase::Running;
    return Act(Moment::Begin, pass) && Act(Moment::Round, pass);
}

// A long frame still ends every round that it passes, so that no action is skipped.
bool Timeline::ReachRound(int round, double length, const Pass& pass)
{
    // Going back drops straight to the earlier round, without showing those between or running
    // their actions.
    m_round = std::min(m_round, round);
    while (m_round < round) {
        ShowRound(length, length, pass);
        if (!MayGoOn(pass))
            return false;
        ++m_round;
        if (!RunsBackward())
            Repeat();
        if (!Act(Moment::Round, pass))
            return false;
    }
    return true;
}

void Timeline::ShowRound(double time, double length, const Pass& pass)
{
    Show(RunsBackward() ? length - time : time, length, pass);
}

void Timeline::Reset()
{
    // Only a timeline that has begun has a start to go back to.
    if (m_phase == Phase::Waiting)
        return;
    m_phase = Phase::Waiting;
    m_round = 0;
    m_roundsAfterCut.reset();
    ShowStart();
}

bool Timeline::Act(Moment moment, const Pass& pass)
{
    const Callback<>& action = m_actions[static_cast<size_t>(moment)];
    if (action && pass.runsActions && MayGoOn(pass))
        Guard(action);
    // Asked again, because the action may have killed the timeline.
    return MayGoOn(pass);
}

bool Timeline::MayGoOn(const Pass& pass) const
{
    return !pass.IsVoid() && IsAlive() && !HasLostTarget();
}

void Timeline::RestartStopwatch()
{
    if (!m_paused)
        m_timeBeforeStopwatch += m_stopwatch.Elapsed();
    m_stopwatch = Stopwatch(m_timeBase);
}

double Timeline::TotalLength() const
{
    return Rounds() == Tween::kEndless ? std::numeric_limits<double>::infinity() : m_delay + RoundLength() * Rounds();
}

double Timeline::PlannedLength() const
{
    // The max turns endless into one round, so that a sequence can append something after it.
    return m_delay + PlannedRoundLength() * std::max(m_rounds, 1);
}

} // namespace engine
