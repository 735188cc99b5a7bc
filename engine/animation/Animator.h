#pragma once

#include "engine/animation/Animated.h"
#include "engine/animation/AnimatorController.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// For components on an animator's object. Each call runs behind the error border.
class StateObserver {
public:
    virtual void OnStateEntered(const AnimatorState&) {}
    // Above 1 the state has played once.
    virtual void OnStateUpdated(const AnimatorState&, float /*normalizedTime*/) {}
    virtual void OnStateLeft(const AnimatorState&) {}
    // Once for each entry into a marked state: on the update past 1, else on leaving. Also see Animator::ExpectStep.
    virtual void OnStepEnded() {}

protected:
    ~StateObserver() = default;
};

// Walks the states of a controller in game time, by at most one transition a frame. A parameter never acts inside the
// call that sets it. Switched off, the animator leaves its state; switched on, it starts in the first one.
class Animator : public Animated {
public:
    Ref<AnimatorController> Controller() const { return m_controller; }
    // Also resets it.
    void SetController(Ref<AnimatorController>);
    // On this animator only, plays the clip in place of the one of that name; for a state without a clip, the name is
    // the state's. It counts from the next entry. An empty clip takes it back.
    void OverrideClip(std::string_view name, Ref<AnimationClip>);

    int Integer(std::string_view parameter) const;
    bool Flag(std::string_view parameter) const { return Integer(parameter) != 0; }
    void SetInteger(std::string_view parameter, int value);
    void SetFlag(std::string_view parameter, bool value) { SetInteger(parameter, value); }
    // Holds until a transition uses it.
    void Trigger(std::string_view parameter);

    // Says that the caller now waits for OnStepEnded. If in the next animation step the parameters lead to no marked
    // state, that is one error line and the step ends there: faulty content never holds up the game.
    void ExpectStep();

    // Leaves the state, and rests until a parameter is set or a step is expected; then it starts in the first state.
    void Stop();
    // Starts in the first state, with the parameters' first values.
    void Reset();
    // Empty when it is in none.
    std::string_view StateName() const;

    float speed = 1;

private:
    struct Visit {
        size_t state;
        Ref<AnimationClip> clip;
        float length;
        bool owesReport;
        double time = 0;

        float NormalizedTime() const;
    };

    void OnDisable() override;
    void Advance() override;

    const AnimatorState* CurrentState() const;
    void Enter(size_t state);
    void Update();
    void Leave();
    void TakeTransition();
    const AnimatorTransition* FindTransition(const AnimatorState& from, bool hasEnded) const;
    bool IsStepAhead() const;
    void ReportOnce();
    void ReportStepEnd();
    template<class Notice>
    void Tell(Notice);

    Ref<AnimatorController> m_controller;
    OrderedMap<std::string, Ref<AnimationClip>> m_overrides;
    OrderedMap<std::string, int> m_values;
    std::vector<std::string> m_triggers;
    std::optional<Visit> m_visit;
    bool m_stopped = false;
    bool m_expectsStep = false;

    BOOST_DESCRIBE_CLASS(Animator, (Animated), (speed), (), (m_controller))
};

} // namespace engine
