#include "engine/core/Scheduler.h"

#include "engine/base/Log.h"

#include <string>

namespace engine {

using Status = RoutineState::Status;

RoutineHandle Scheduler::Add(Routine routine, const Tracked* owner)
{
    RoutineHandle handle;
    if (!routine.m_frame)
        return handle;

    RoutineState& state = *m_routines.emplace_back(std::make_shared<RoutineState>());
    state.owner = owner;
    state.innermost = routine.m_frame;
    state.innermost.promise().m_routine = &state;
    state.outermost = std::move(routine);
    handle.m_state = m_routines.back();
    return handle;
}

void Scheduler::Run(const RoutineHandle& handle)
{
    if (handle.IsRunning())
        RunSteps(*handle.m_state);
}

void Scheduler::Resume(Wait::Moment moment)
{
    const size_t count = m_routines.size();
    for (size_t i = 0; i < count; ++i) {
        RoutineState& routine = *m_routines[i];
        if (!routine.wait || routine.wait->m_moment != moment)
            continue;
        if (moment == Wait::Moment::EndOfFrame || routine.wait->m_frame != Clock::FrameCount())
            RunSteps(routine);
    }
    std::erase_if(m_routines, [](const auto& routine) { return routine->status != Status::Running; });
}

void Scheduler::EndThoseOfDestroyedObjects()
{
    // By index, because a local object may start routines as it goes.
    for (size_t i = 0; i < m_routines.size(); ++i)
        if (RoutineState& routine = *m_routines[i]; routine.status == Status::Running && HasLostItsObject(routine))
            Release(routine);
}

void Scheduler::Stop(RoutineState& routine)
{
    if (routine.status != Status::Running)
        return;
    routine.status = Status::Stopped;
    if (!routine.isInStep)
        Release(routine);
}

void Scheduler::RunSteps(RoutineState& routine)
{
    routine.isInStep = true;
    while (routine.status == Status::Running && !HasLostItsObject(routine) && IsWaitOver(routine)) {
        routine.wait = nullptr;
        routine.innermost.resume();
        if (routine.innermost.done())
            LeaveInnermost(routine);
        else if (routine.wait && !routine.wait->CanEndAtOnce())
            break;
    }
    routine.isInStep = false;
    if (routine.status != Status::Running)
        Release(routine);
}

bool Scheduler::IsWaitOver(RoutineState& routine)
{
    if (!routine.wait)
        return true;
    try {
        return routine.wait->IsOver() && routine.status == Status::Running;
    } catch (...) {
        // The routine meets the error of its condition at the wait, where it can catch it.
        routine.wait->m_error = std::current_exception();
        return routine.status == Status::Running;
    }
}

bool Scheduler::HasLostItsObject(RoutineState& routine)
{
    for (Routine::Frame frame = routine.innermost; frame; frame = frame.promise().m_outer) {
        const Routine::promise_type& promise = frame.promise();
        if (promise.m_self.id == 0 || promise.m_self.IsAlive())
            continue;
        routine.status = Status::Stopped;
        Log::Warning("The routine " + std::string(promise.m_name) + " ends early: its object is destroyed");
        return true;
    }
    return false;
}

void Scheduler::LeaveInnermost(RoutineState& routine)
{
    const Routine::promise_type& promise = routine.innermost.promise();
    if (promise.m_outer && routine.status == Status::Running) {
        routine.innermost = promise.m_outer;
        return;
    }
    if (routine.status == Status::Running)
        routine.status = promise.m_error ? Status::Stopped : Status::Ended;
    if (promise.m_error)
        Log::Exception(promise.m_error, routine.owner.Get(), promise.m_name);
}

void Scheduler::Release(RoutineState& routine)
{
    routine.wait = nullptr;
    routine.innermost = nullptr;
    routine.outermost.reset();

    // A waiter was usually started before the routine that it waits for; its own turn would come a frame late.
    for (const auto& entry : std::exchange(routine.waiters, {}))
        if (const auto waiter = entry.lock(); waiter && routine.status == Status::Ended && !waiter->isInStep)
            RunSteps(*waiter);
}

} // namespace engine
