#pragma once

#include "tests/kit/Kit.h"

namespace kit::test {

// The schedule holds only this event, open to all, from kStartTime for six days and then every ten.
Options WithEvent(std::string_view kind, std::string_view key, json::value tuning = json::object());
// Installs an update whose calendar has that event a day earlier, and so another run of it.
void MoveEvent(Kit&);
std::string RunningEventId(Kit&);

json::value StartEventMatch(Kit&, std::string_view eventKey, std::string_view bat = "default_bat");
json::value EndEventMatch(Kit&, int64_t scored, int64_t conceded);

// The keys of the crates that the next post with this reason delivers one by one.
std::vector<std::string> PackagedCrates(Kit&, std::string_view reason);

} // namespace kit::test
