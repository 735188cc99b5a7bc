#pragma once

#include "engine/base/Event.h"
#include "engine/core/Clock.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace engine {

struct DelayedCall {
    Callback<> action;
    // Seconds of game time from the making of the call.
    double due = 0;
    std::optional<float> interval;
    std::string name;
    bool cancellable = true;
    Stopwatch stopwatch{TimeBase::Game};
    int64_t frame = Clock::FrameCount();
};

// The service behind Component::CallLater and Object::DestroyAfter.
class DelayedCalls {
public:
    CallbackId Add(DelayedCall);
    void Cancel(const Tracked& owner, const std::function<bool(const DelayedCall&)>& matches);
    // In the order of their making, each at most once a frame.
    void RunDue();

private:
    std::vector<DelayedCall> m_calls;
};

} // namespace engine
