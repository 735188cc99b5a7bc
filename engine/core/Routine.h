#pragma once

#include "engine/base/Ref.h"
#include "engine/core/Clock.h"

#include <concepts>
#include <coroutine>
#include <exception>
#include <memory>
#include <source_location>
#include <type_traits>
#include <utility>

namespace engine {

struct RoutineState;

// A started routine. Copies name the same one; an empty or ended one does nothing.
// Awaiting it ends when that routine ends by itself: if it is stopped or fails, the waiting one never goes on.
class RoutineHandle {
public:
    bool IsRunning() const;
    // Releases the routine's local objects at once. A routine that is in the middle of a step runs on to its next wait.
    void Stop() const;

private:
    friend class Scheduler;
    friend class RoutineEnd;

    std::shared_ptr<RoutineState> m_state;
};

// What a routine can await, each as often as it likes.
struct NextFrame {};
struct EndOfFrame {};
// Game time. Ends in the first later frame at or after the time.
struct Seconds {
    float value;
};
struct RealSeconds {
    float value;
};

// Anything with a test of its own: a tween, a load, a request. Tested at once, at no cost of a frame, then once a
// frame.
template<class T>
concept Waitable = requires(const T& waitable) { static_cast<bool>(waitable.KeepWaiting()); };

template<class T>
concept PointerToWaitable = Waitable<decltype(*std::declval<T>())>;

template<std::predicate Condition>
class Until {
    // GCC 12 destroys the captures of a lambda in a co_await expression twice.
    static_assert(std::is_trivially_destructible_v<Condition>,
                  "Capture by reference: the routine's locals outlive its waits");

public:
    explicit Until(Condition condition)
        : m_condition(condition)
    {}

    bool KeepWaiting() const { return !m_condition(); }

private:
    Condition m_condition;
};

// The awaiter behind every wait. It lives in the routine's frame, where the scheduler asks it once a frame.
class Wait {
public:
    enum class Moment { AfterUpdates, EndOfFrame };

    explicit Wait(RoutineState& routine, Moment moment = Moment::AfterUpdates)
        : m_routine(routine)
        , m_moment(moment)
    {}

    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<>);
    void await_resume() const;

protected:
    RoutineState& m_routine;

private:
    friend class Scheduler;

    virtual bool IsOver() const { return true; }
    virtual bool CanEndAtOnce() const { return false; }

    Moment m_moment;
    int64_t m_frame = Clock::FrameCount();
    std::exception_ptr m_error;
};

class TimeWait final : public Wait {
public:
    TimeWait(RoutineState& routine, TimeBase base, float seconds)
        : Wait(routine)
        , m_stopwatch(base)
        , m_seconds(seconds)
    {}

private:
    bool IsOver() const override { return m_stopwatch.HasReached(m_seconds); }

    Stopwatch m_stopwatch;
    float m_seconds;
};

// The source is the awaited thing, or a pointer or reference to it.
template<class Source>
class ConditionWait final : public Wait {
public:
    ConditionWait(RoutineState& routine, const Source& source)
        : Wait(routine)
        , m_source(source)
    {}

private:
    bool CanEndAtOnce() const override { return true; }

    bool IsOver() const override
    {
        if constexpr (Waitable<Source>)
            return !m_source.KeepWaiting();
        else
            return !m_source || !m_source->KeepWaiting();
    }

    Source m_source;
};

class RoutineEnd final : public Wait {
public:
    RoutineEnd(RoutineState& routine, const RoutineHandle& awaited);

private:
    bool CanEndAtOnce() const override { return true; }
    bool IsOver() const override;

    RoutineHandle m_awaited;
};

// Work that spans frames, written as a coroutine. It does nothing until it is started by Component::StartRoutine or
// awaited by another routine. Take arguments by value, and never make a lambda with captures a routine.
class [[nodiscard]] Routine {
public:
    class promise_type;
    class Nested;
    using Frame = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept
        : m_frame(std::exchange(other.m_frame, {}))
    {}

    Routine& operator=(Routine other) noexcept
    {
        std::swap(m_frame, other.m_frame);
        return *this;
    }

    ~Routine();

private:
    friend class Scheduler;

    explicit Routine(Frame frame)
        : m_frame(frame)
    {}

    Frame m_frame;
};

// The awaiter of an inner routine. It owns the inner frame, so local objects are released from the inside out.
class Routine::Nested {
public:
    explicit Nested(Routine inner)
        : m_inner(std::move(inner))
    {}

    bool await_ready() const { return !m_inner.m_frame; }
    void await_suspend(Frame outer);
    void await_resume() const;

private:
    Routine m_inner;
};

class Routine::promise_type {
public:
    promise_type() = default;

    // A method's routine may be run by another owner. Knowing its object lets the scheduler end it with that object.
    // GCC 12 neither converts that argument to a base class nor deduces its type properly, hence the indirect test.
    template<class Self, class... Args>
    promise_type([[maybe_unused]] Self&& self, const Args&...)
    {
        if constexpr (requires { self.InstanceId(); })
            m_self = self.GetHandle();
    }

    Routine get_return_object(std::source_location where = std::source_location::current())
    {
        m_name = where.function_name();
        return Routine(Frame::from_promise(*this));
    }

    std::suspend_always initial_suspend() const { return {}; }
    std::suspend_always final_suspend() const noexcept { return {}; }
    void return_void() const {}
    void unhandled_exception() { m_error = std::current_exception(); }

    Nested await_transform(Routine inner) const { return Nested(std::move(inner)); }
    Wait await_transform(NextFrame) const { return Wait(*m_routine); }
    Wait await_transform(EndOfFrame) const { return Wait(*m_routine, Wait::Moment::EndOfFrame); }
    TimeWait await_transform(Seconds seconds) const { return {*m_routine, TimeBase::Game, seconds.value}; }
    TimeWait await_transform(RealSeconds seconds) const { return {*m_routine, TimeBase::Real, seconds.value}; }
    RoutineEnd await_transform(const RoutineHandle& handle) const { return {*m_routine, handle}; }

    // The operand outlives the wait: it is a local, a member or a temporary of the co_await expression.
    template<Waitable T>
    ConditionWait<const T*> await_transform(const T& waitable) const
    {
        return {*m_routine, &waitable};
    }

    // A Ref or a shared pointer. An empty one ends the wait.
    template<PointerToWaitable Pointer>
    ConditionWait<Pointer> await_transform(const Pointer& pointer) const
    {
        return {*m_routine, pointer};
    }

private:
    friend class Nested;
    friend class Scheduler;

    RoutineState* m_routine = nullptr;
    Frame m_outer;
    Handle m_self;
    const char* m_name = "";
    std::exception_ptr m_error;
};

} // namespace engine
