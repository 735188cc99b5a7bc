#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/OrderedMap.h"

#include <filesystem>
#include <string>

// A bundle's folder as the one file that is downloaded and cached: a line of JSON with the paths and sizes,
// {"Art/Logo.png": 5120, ...}, and then the files' bytes in that order. A bundle's CRC is the CRC-32 of its pack.
namespace engine::BundlePack {

Bytes Pack(const std::filesystem::path& folder);
// Throws FormatError.
OrderedMap<std::string, Bytes> Unpack(ByteView pack);

} // namespace engine::BundlePack
