#pragma once

#include <string_view>

namespace engine {

// Logs that something plain is drawn in place of what is missing, once in a run for each name.
void NoteStandIn(std::string_view kind, std::string_view name);

} // namespace engine
