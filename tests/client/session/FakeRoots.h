#pragma once

#include <string>

// Lets the kit hand out that JSON as a tuning root, or under the name "Team" as the team's document, until the run
// ends. An empty text is a root that is missing.
void FakeRoot(const std::string& name, const std::string& json);
