#include "engine/core/DelayedCalls.h"

#include "engine/base/Log.h"

#include <algorithm>

namespace engine {

CallbackId DelayedCalls::Add(DelayedCall call)
{
    return m_calls.emplace_back(std::move(call)).action.Id();
}

void DelayedCalls::Cancel(const Tracked& owner, const std::function<bool(const DelayedCall&)>& matches)
{
    for (DelayedCall& call : m_calls)
        if (call.cancellable && call.action.Id().owner == owner.GetHandle() && matches(call))
            call.action = nullptr;
}

void DelayedCalls::RunDue()
{
    // By index, because an action may add calls.
    for (size_t i = 0; i < m_calls.size(); ++i) {
        DelayedCall& call = m_calls[i];
        if (call.frame == Clock::FrameCount() || !call.stopwatch.HasReached(call.due))
            continue;
        const Callback<> action = call.action;
        if (call.interval)
            call.due = std::max(call.due + *call.interval, call.stopwatch.Elapsed());
        else
            call.action = nullptr;
        Guard(action);
    }
    std::erase_if(m_calls, [](const DelayedCall& call) { return !call.action; });
}

} // namespace engine
