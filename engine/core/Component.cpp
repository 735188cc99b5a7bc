#include "engine/core/Component.h"

#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/core/Class.h"
#include "engine/core/DelayedCalls.h"
#include "engine/core/Engine.h"
#include "engine/core/LifeCycle.h"
#include "engine/core/RectTransform.h"
#include "engine/core/Scheduler.h"

#include <utility>

namespace engine {

namespace {

Callback<> OperationCall(Component* component, std::string_view operation, std::any argument)
{
    return {component, [component, name = std::string(operation), argument = std::move(argument)] {
                CallOperation(*component, name, {&argument, argument.has_value() ? 1u : 0u});
            }};
}

} // namespace

Ref<RectTransform> Component::GetRectTransform() const
{
    if (const Ref<RectTransform> rect = Owner()->GetRectTransform())
        return rect;
    throw MissingReferenceError("The " + ClassName() + " on \"" + Owner()->Path() + "\" needs a rectangle transform");
}

void Component::SetEnabled(bool enabled)
{
    if (std::exchange(m_enabled, enabled) != enabled && m_awake)
        Service<LifeCycle>().EnableOrDisable(*this);
}

RoutineHandle Component::StartRoutine(Routine routine)
{
    if (!m_owner->IsActiveInHierarchy() || m_closed) {
        Log::Error("A routine of " + ClassName() + " was not started: \"" + Name() + "\" is inactive", this);
        return {};
    }
    std::erase_if(m_routines, [](const RoutineHandle& handle) { return !handle.IsRunning(); });

    // Noted before its first step, which may stop all routines of this component.
    Scheduler& scheduler = Service<Scheduler>();
    const RoutineHandle handle = scheduler.Add(std::move(routine), this);
    m_routines.push_back(handle);
    scheduler.Run(handle);
    return handle;
}

void Component::StopAllRoutines()
{
    for (const RoutineHandle& handle : std::exchange(m_routines, {}))
        handle.Stop();
}

CallbackId Component::CallLater(float seconds, std::function<void()> action)
{
    return Service<DelayedCalls>().Add({.action = {this, std::move(action)}, .due = seconds});
}

CallbackId Component::CallLater(float seconds, std::string_view operation, std::any argument)
{
    return Service<DelayedCalls>().Add({.action = OperationCall(this, operation, std::move(argument)),
                                        .due = seconds,
                                        .name = std::string(operation)});
}

CallbackId Component::CallRepeatedly(float firstAfter, float interval, std::function<void()> action)
{
    return Service<DelayedCalls>().Add({.action = {this, std::move(action)}, .due = firstAfter, .interval = interval});
}

CallbackId Component::CallRepeatedly(float firstAfter, float interval, std::string_view operation)
{
    return Service<DelayedCalls>().Add({.action = OperationCall(this, operation, {}),
                                        .due = firstAfter,
                                        .interval = interval,
                                        .name = std::string(operation)});
}

void Component::CancelCall(const CallbackId& id)
{
    Service<DelayedCalls>().Cancel(*this, [&](const DelayedCall& call) { return call.action.Id() == id; });
}

void Component::CancelCalls(std::string_view operation)
{
    Service<DelayedCalls>().Cancel(*this, [&](const DelayedCall& call) { return call.name == operation; });
}

void Component::CancelAllCalls()
{
    Service<DelayedCalls>().Cancel(*this, [](const DelayedCall&) { return true; });
}

void Component::Dismantle()
{
    const Ref<Component> self = this;
    Service<LifeCycle>().Close({&self, 1});
    if (!IsAlive())
        return;
    std::erase(m_owner->m_components, this);
    Service<LifeCycle>().Bury(*this);
}

} // namespace engine
