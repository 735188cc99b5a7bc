#pragma once

#include "client/Prelude.h"

#include <string>
#include <string_view>

// Digests as lower-case hexadecimal text.
namespace GameServer::Util::Hash {

std::string md5(std::string_view input, std::string_view salt = {});
std::string sha1(std::string_view input);

} // namespace GameServer::Util::Hash
