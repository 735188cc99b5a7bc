#pragma once

#include "client/Prelude.h"
#include "client/common/EventManager.h"
#include "engine/core/Routine.h"

namespace EventManager {

// Ends in the step after an event that `onEventFn` accepts (without one: any), or when `terminateWhenTrueFn` holds.
template<class T>
Routine WaitForEvent(std::function<bool()> terminateWhenTrueFn = {},
                     std::function<bool(const T&, Tracked* target)> onEventFn = {})
{
    // The listener ends with this local, however the routine ends. It shares the flag because it may stop the routine.
    Tracked owner;
    const auto accepted = std::make_shared<bool>(false);
    AddListener<T>(&owner, [accepted, onEventFn](const T& event, Tracked* target) {
        if (!onEventFn || onEventFn(event, target))
            *accepted = true;
    });
    while (!*accepted && !(terminateWhenTrueFn && terminateWhenTrueFn()))
        co_await NextFrame{};
}

} // namespace EventManager
