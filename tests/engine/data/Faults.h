#pragma once

#include "engine/base/Error.h"

#include <string>

namespace engine {

// The message of the FormatError that the action raises.
template<class Action>
std::string FaultOf(Action action)
{
    try {
        action();
    } catch (const FormatError& error) {
        return error.what();
    }
    return "no fault";
}

} // namespace engine
