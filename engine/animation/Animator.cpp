#include "engine/animation/Animator.h"

#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace engine {

REGISTER_CLASS(Animator);

float Animator::Visit::NormalizedTime() const
{
    return length > 0 ? static_cast<float>(time / length) : std::numeric_limits<float>::infinity();
}

template<class Notice>
void Animator::Tell(Notice notice)
{
    if (!IsAlive())
        return;
    for (const Ref<StateObserver>& observer : Owner()->GetComponents<StateObserver>())
        if (observer)
            Guard([&] { notice(*observer); }, this);
}

void Animator::SetController(Ref<AnimatorController> controller)
{
    Reset();
    m_controller = controller;
}

void Animator::OverrideClip(std::string_view name, Ref<AnimationClip> clip)
{
    m_overrides.Set(name, clip);
}

int Animator::Integer(std::string_view parameter) const
{
    if (std::ranges::count(m_triggers, parameter) > 0)
        return 1;
    return m_values.ValueOr(parameter, m_controller ? m_controller->parameters.ValueOr(parameter, 0) : 0);
}

void Animator::SetInteger(std::string_view parameter, int value)
{
    m_values.Set(parameter, value);
    m_stopped = false;
}

void Animator::Trigger(std::string_view parameter)
{
    if (std::ranges::count(m_triggers, parameter) == 0)
        m_triggers.emplace_back(parameter);
    m_stopped = false;
}

void Animator::ExpectStep()
{
    m_expectsStep = true;
    m_stopped = false;
}

void Animator::Stop()
{
    m_stopped = true;
    Leave();
}

void Animator::Reset()
{
    Leave();
    m_values.Clear();
    m_triggers.clear();
    m_stopped = false;
}

std::string_view Animator::StateName() const
{
    const AnimatorState* state = CurrentState();
    return state ? state->name : std::string_view();
}

void Animator::OnDisable()
{
    Animated::OnDisable();
    Leave();
    m_stopped = false;
    m_expectsStep = false;
}

void Animator::Advance()
{
    if (!m_stopped && m_controller && !m_controller->states.empty()) {
        if (CurrentState())
            Update();
        else
            Enter(0);
        TakeTransition();
    }
    if (m_expectsStep && !IsStepAhead()) {
        Log::Error("The animator of \"" + Owner()->Path() + "\" has no step to play after the state \"" +
                       std::string(StateName()) + "\"",
                   this);
        ReportStepEnd();
    }
}

const AnimatorState* Animator::CurrentState() const
{
    return m_visit && m_controller ? &m_controller->states.at(m_visit->state) : nullptr;
}

void Animator::Enter(size_t index)
{
    const AnimatorState& state = m_controller->states[index];
    const Ref<AnimationClip> replacement = m_overrides.ValueOr(state.clip ? state.clip->Name() : state.name, {});
    const Ref<AnimationClip> clip = replacement ? replacement : state.clip;
    const float length = replacement || (clip && state.length <= 0) ? clip->length : state.length;
    if (state.marked && !clip && length <= 0)
        Log::Error("The state \"" + state.name + "\" of \"" + Owner()->Path() + "\" has no clip", this);

    StartOver();
    m_visit = Visit{index, clip, length, state.marked};
    const int run = Run();
    Tell([&](StateObserver& observer) { observer.OnStateEntered(state); });
    if (Run() == run)
        Show(clip, 0, state.events);
    if (Run() == run && length <= 0)
        ReportOnce();
}

void Animator::Update()
{
    const AnimatorState& state = *CurrentState();
    m_visit->time += Clock::FrameTime() * std::max(speed, 0.f);
    const float normalizedTime = m_visit->NormalizedTime();
    if (!Show(m_visit->clip, m_visit->time, state.events))
        return;

    Tell([&](StateObserver& observer) { observer.OnStateUpdated(state, normalizedTime); });
    if (normalizedTime > 1)
        ReportOnce();
}

void Animator::Leave()
{
    const AnimatorState* state = CurrentState();
    const std::optional<Visit> visit = std::exchange(m_visit, std::nullopt);
    StartOver();
    if (state)
        Tell([&](StateObserver& observer) { observer.OnStateLeft(*state); });
    if (visit && visit->owesReport)
        ReportStepEnd();
}

void Animator::TakeTransition()
{
    const AnimatorState* state = CurrentState();
    const AnimatorTransition* transition = state ? FindTransition(*state, m_visit->NormalizedTime() > 1) : nullptr;
    if (!transition)
        return;
    for (const AnimatorCondition& condition : transition->when)
        std::erase(m_triggers, condition.parameter);

    const size_t next = *m_controller->FindState(transition->to);
    const int runAfterLeaving = Run() + 1;
    Leave();
    // An observer may have stopped, reset or switched off the animator.
    if (Run() == runAfterLeaving && m_controller)
        Enter(next);
}

const AnimatorTransition* Animator::FindTransition(const AnimatorState& from, bool hasEnded) const
{
    const auto fits = [&](const AnimatorTransition& transition) {
        return (hasEnded || !transition.afterEnd) &&
               std::ranges::all_of(
                   transition.when,
                   [&](const AnimatorCondition& test) { return test.HoldsFor(Integer(test.parameter)); }) &&
               m_controller->FindState(transition.to);
    };
    for (const AnimatorTransition& transition : m_controller->fromAnyState)
        if (transition.to != from.name && fits(transition))
            return &transition;
    const auto own = std::ranges::find_if(from.transitions, fits);
    return own == from.transitions.end() ? nullptr : &*own;
}

// Whether a report will come if nobody changes a parameter.
bool Animator::IsStepAhead() const
{
    if (m_stopped || !m_controller || m_controller->states.empty())
        return false;
    // It was reset in this frame, and is asked again in the next.
    if (!m_visit || m_visit->owesReport)
        return true;

    const AnimatorState* state = CurrentState();
    for (size_t hops = 0; hops < m_controller->states.size(); ++hops) {
        const AnimatorTransition* transition = FindTransition(*state, true);
        if (!transition)
            return false;
        state = &m_controller->states[*m_controller->FindState(transition->to)];
        if (state->marked)
            return true;
    }
    return false;
}

void Animator::ReportOnce()
{
    if (m_visit && std::exchange(m_visit->owesReport, false))
        ReportStepEnd();
}

void Animator::ReportStepEnd()
{
    m_expectsStep = false;
    Tell([](StateObserver& observer) { observer.OnStepEnded(); });
}

} // namespace engine
