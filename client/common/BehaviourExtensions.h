#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

#include <optional>

// Each of these does nothing unless the behaviour is active and enabled.
namespace BehaviourExtensions {

// Runs in the next frame, or after some seconds of game time. It is a routine of the behaviour and ends with its other
// routines, so the action may capture the behaviour's `this`.
void Yield(Ref<Component> behaviour, std::function<void()> action, std::optional<float> seconds = {});
void Yield(Ref<Component> behaviour, Routine, std::optional<float> seconds = {});

std::optional<RoutineHandle> TryStartCoroutine(Ref<Component> behaviour, Routine);
// A method is named as in the behaviour's description.
std::optional<RoutineHandle> TryStartCoroutine(Ref<Component> behaviour, std::string_view methodName,
                                               std::any value = {});
bool TryInvoke(Ref<Component> behaviour, std::string_view methodName, float time);
bool TryInvokeRepeating(Ref<Component> behaviour, std::string_view methodName, float time, float repeatRate);

} // namespace BehaviourExtensions
