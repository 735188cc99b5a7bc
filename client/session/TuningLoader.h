#pragma once

#include "client/Prelude.h"
#include "client/rules/core/tuning/TuningData.h"

#include <string>

// Reads the rules' tuning from the kit's roots, each with its member of the root "overrides" merged over it.
namespace TuningLoader {

// Where a local copy of the tuning would lie. Loading does not look there.
extern std::string tuningPath;

// A document that is missing or malformed raises a FormatError that begins with its name, and nothing has changed.
std::shared_ptr<const GameServer::TuningData> LoadAllTuningData();

// Objects are merged member by member, and any other value replaces what was there. An object over a value that is
// none raises a FormatError.
void ApplyOverrides(Json& baseTuning, const Json& override_section);
// With that member of the overrides, if they have it.
void ApplyOverrides(Json& baseTuning, const Json& override_tuning, std::string_view section);

void Reload();

} // namespace TuningLoader
