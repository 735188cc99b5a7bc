#pragma once

#include "engine/base/Log.h"

#include <concepts>
#include <utility>

namespace engine {

// Clean-up that runs however its scope ends: `const Finally unlock([&] { lock->Release(); });`. A routine's clean-up
// often meets destroyed objects, and an error that left a destructor would end the process, so it is only logged.
template<std::invocable Action>
class [[nodiscard]] Finally {
public:
    explicit Finally(Action action)
        : m_action(std::move(action))
    {}

    Finally(const Finally&) = delete;
    Finally& operator=(const Finally&) = delete;
    ~Finally() { Guard(m_action); }

private:
    Action m_action;
};

} // namespace engine
