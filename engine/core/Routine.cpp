#include "engine/core/Routine.h"

#include "engine/core/Scheduler.h"

namespace engine {

bool RoutineHandle::IsRunning() const
{
    return m_state && m_state->status == RoutineState::Status::Running;
}

void RoutineHandle::Stop() const
{
    // The copy outlives the routine's local objects, among which this handle may be.
    if (const auto state = m_state)
        Scheduler::Stop(*state);
}

void Wait::await_suspend(std::coroutine_handle<>)
{
    m_routine.wait = this;
}

void Wait::await_resume() const
{
    if (m_error)
        std::rethrow_exception(m_error);
}

RoutineEnd::RoutineEnd(RoutineState& routine, const RoutineHandle& awaited)
    : Wait(routine)
    , m_awaited(awaited)
{
    if (awaited.IsRunning())
        awaited.m_state->waiters.push_back(routine.weak_from_this());
}

bool RoutineEnd::IsOver() const
{
    return !m_awaited.m_state || m_awaited.m_state->status == RoutineState::Status::Ended;
}

Routine::~Routine()
{
    if (m_frame)
        m_frame.destroy();
}

void Routine::Nested::await_suspend(Frame outer)
{
    promise_type& inner = m_inner.m_frame.promise();
    inner.m_outer = outer;
    inner.m_routine = outer.promise().m_routine;
    inner.m_routine->innermost = m_inner.m_frame;
}

void Routine::Nested::await_resume() const
{
    if (m_inner.m_frame && m_inner.m_frame.promise().m_error)
        std::rethrow_exception(m_inner.m_frame.promise().m_error);
}

} // namespace engine
