#include "engine/core/DelayedCalls.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace engine {

CallbackId DelayedCalls::Add(DelayedCall call)
{
    return m_calls.emplace_back(std::move(call)).action.Id();
}

void DelayedCalls::Cancel(const Tracked& owner, const std::function<bool(const DelayedCall&)>& matches)
{
    // Released after the walk, because what an action holds may add calls as it goes.
    std::vector<Callback<>> cancelled;
    for (DelayedCall& call : m_calls)
        if (call.cancellable && call.action.Id().owner == owner.GetHandle() && matches(call))
            cancelled.push_back(std::exchange(call.action, nullptr));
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

    const auto over = std::ranges::stable_partition(m_calls, [](const DelayedCall& call) { return bool(call.action); });
    const std::vector<DelayedCall> releasedLast(std::make_move_iterator(over.begin()),
                                                std::make_move_iterator(over.end()));
    m_calls.erase(over.begin(), over.end());
}

} // namespace engine
