#pragma once

#include "client/Prelude.h"

#include <string>
#include <string_view>

namespace GameServer::Util::StringManipulation {

// Puts the insertion after every `skip` characters of a line, but not at the end of the text.
std::string SkipInsertion(std::string_view text, int skip, std::string_view insertion);

} // namespace GameServer::Util::StringManipulation
