#pragma once

#include <boost/json/value.hpp>

#include <set>
#include <string>

namespace content {

// Everything in the tuning documents that would make the client raise, loop or lock a screen, as lines of the form
// "path: complaint". `documents` maps each root's name to its document.
std::set<std::string> FindTuningFaults(const boost::json::value& documents);

} // namespace content
