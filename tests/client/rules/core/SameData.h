#pragma once

#include "client/Prelude.h"
#include "engine/data/Json.h"

#include <string>

// Compares a document with what its records wrote back, so that a member which either side has forgotten shows.
// The dialect leaves out what is none, may write 2 as 2.0, and puts the members of records and bags in its own order.
enum class AbsentMembers { AreFaults, ReadAsZero };
void ExpectSameData(const Json& stored, const Json& written, const std::string& path,
                    AbsentMembers = AbsentMembers::AreFaults);
