/*
 * Starts routines and delayed calls on a component, provided that it can run them at that moment.
 * Both forms of Yield end in TryStartCoroutine: an action is first wrapped as a routine, and the
 * wait is put in front of it. The check is made when the call is made, not when the delay is over.
 */
#include "client/common/BehaviourExtensions.h"

#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/core/Class.h"

namespace BehaviourExtensions {

namespace {

bool CanRun(const Ref<Component>& behaviour)
{
    return behaviour && behaviour->IsActiveAndEnabled();
}

// The action is taken by value, so the routine owns it for as long as it waits to run.
Routine Call(std::function<void()> action)
{
    action();
    co_return;
}

Routine Deferred(Routine routine, std::optional<float> seconds)
{
    // No value means the next frame. A value of 0 still goes through Seconds.
    if (seconds)
        co_await Seconds{*seconds};
    else
        co_await NextFrame{};
    co_await std::move(routine);
}

} // namespace

void Yield(Ref<Component> behaviour, std::function<void()> action, std::optional<float> seconds)
{
    // An empty std::function would throw when called, so it starts nothing.
    if (action)
        Yield(behaviour, Call(std::move(action)), seconds);
}

void Yield(Ref<Component> behaviour, Routine routine, std::optional<float> seconds)
{
    TryStartCoroutine(behaviour, Deferred(std::move(routine), seconds));
}

std::optional<RoutineHandle> TryStartCoroutine(Ref<Component> behaviour, Routine routine)
{
    if (!CanRun(behaviour))
        return std::nullopt;
    return behaviour->StartRoutine(std::move(routine));
}

std::optional<RoutineHandle> TryStartCoroutine(Ref<Component> behaviour, std::string_view methodName, std::any value)
{
    if (!CanRun(behaviour))
        return std::nullopt;
    // An empty value gives a count of 0, and the method is called without arguments.
    const std::any result = CallOperation(*behaviour, methodName, {&value, value.has_value() ? 1u : 0u});
    if (const auto* handle = std::any_cast<RoutineHandle>(&result))
        return *handle;
    // The method has already run by now, since only its result shows whether it started a routine.
    throw ArgumentError(Format("The method '{0}' is no routine", methodName));
}

bool TryInvoke(Ref<Component> behaviour, std::string_view methodName, float time)
{
    if (!CanRun(behaviour))
        return false;
    behaviour->CallLater(time, methodName);
    return true;
}

bool TryInvokeRepeating(Ref<Component> behaviour, std::string_view methodName, float time, float repeatRate)
{
    if (!CanRun(behaviour))
        return false;
    behaviour->CallRepeatedly(time, repeatRate, methodName);
    return true;
}

} // namespace BehaviourExtensions
