#pragma once

#include <boost/json/value.hpp>

#include <set>
#include <string>

namespace content {

// Every id of the tuning that lacks its row in the client's tables, and every picture, text or model that a row lacks,
// as lines of the form "path: complaint". `documents` holds the tuning's roots and the tables' files by their names.
// It looks into the shipped content, so a stage must be running.
std::set<std::string> FindAssetFaults(const boost::json::value& documents);

} // namespace content
