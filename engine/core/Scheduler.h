#pragma once

#include "engine/core/Routine.h"

#include <memory>
#include <optional>
#include <vector>

namespace engine {

struct RoutineState : std::enable_shared_from_this<RoutineState> {
    enum class Status { Running, Ended, Stopped };

    Status status = Status::Running;
    Ref<const Tracked> owner;
    std::optional<Routine> outermost;
    Routine::Frame innermost;
    // Null while there is a step to run at once.
    Wait* wait = nullptr;
    bool isInStep = false;
    std::vector<std::weak_ptr<RoutineState>> waiters;
};

// The core's service that runs the routines. Frames never resume each other: each returns here, so a loop over inner
// routines that end at once needs no stack, and a stop is noticed at every wait.
class Scheduler {
public:
    RoutineHandle Add(Routine, const Tracked* owner);
    void Run(const RoutineHandle&);
    // In the order in which they were started.
    void Resume(Wait::Moment);
    // Methods that another owner runs. Their local objects may use `this`, so they must go before its memory does.
    void EndThoseOfDestroyedObjects();

    static void Stop(RoutineState&);

private:
    static void RunSteps(RoutineState&);
    static bool IsWaitOver(RoutineState&);
    static bool HasLostItsObject(RoutineState&);
    static void LeaveInnermost(RoutineState&);
    static void Release(RoutineState&);

    std::vector<std::shared_ptr<RoutineState>> m_routines;
};

} // namespace engine
