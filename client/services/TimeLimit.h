#pragma once

#include "client/Prelude.h"
#include "engine/base/Event.h"

#include <utility>

// Calls after that many seconds in which the game was running, whatever the time scale. The time in which an outside
// service has taken the player away from the game does not count.
void CallAfterWaiting(float seconds, Callback<>);

// The answer to hand to a service that may stay silent. The callback gets only the first one, and at the limit an empty
// or false one.
template<class... Args>
Callback<Args...> WithTimeLimit(float seconds, Callback<Args...> callback)
{
    const auto unanswered = std::make_shared<Callback<Args...>>(std::move(callback));
    const Callback<Args...> once = [unanswered](Args... args) { std::exchange(*unanswered, {})(args...); };
    CallAfterWaiting(seconds, [once] { once(std::remove_cvref_t<Args>()...); });
    return once;
}

namespace TimeLimit {

inline constexpr float kForService = 30;
// For what the player takes part in, such as a video or a login. He is never kept from the game for a whole minute.
inline constexpr float kForPlayer = 40;

} // namespace TimeLimit
