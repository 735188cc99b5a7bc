#pragma once

#include "client/Prelude.h"
#include "engine/base/Log.h"

// The whole body of an operation that has its callers but not yet its work. One search lists all that is owed.
inline void NotYetBuilt(std::string_view name, Log::Where where = Log::Where::current())
{
    Log::Warning(std::string(name).append(" is not built yet."), nullptr, where);
}
