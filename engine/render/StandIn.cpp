/*
 * Logs each missing thing once, by remembering the whole lines already written.
 */
#include "engine/render/StandIn.h"

#include "engine/base/Log.h"
#include "engine/core/Engine.h"

#include <string>
#include <unordered_set>

namespace engine {

namespace {

struct NotedStandIns {
    std::unordered_set<std::string> lines;
};

} // namespace

void NoteStandIn(std::string_view kind, std::string_view name)
{
    const std::string line = "Drawing a stand-in for " + std::string(kind) + " '" + std::string(name) + "'";
    // The insert reports whether the line is new, so the same name under another kind is still
    // logged.
    if (Service<NotedStandIns>().lines.insert(line).second)
        Log::Warning(line);
}

} // namespace engine
