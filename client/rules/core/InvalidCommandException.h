#pragma once

#include "client/Prelude.h"
#include "engine/base/Error.h"

namespace GameServer {

// A rule refuses a request, or an answer of the kit is broken. std::throw_with_nested attaches a cause.
struct InvalidCommandException : Error {
    explicit InvalidCommandException(const std::string& message = "Invalid command.",
                                     std::source_location where = std::source_location::current())
        : Error(message, where)
    {}
};

} // namespace GameServer
