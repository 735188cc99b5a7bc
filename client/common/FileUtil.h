#pragma once

#include "client/Prelude.h"

#include <filesystem>
#include <optional>
#include <string>

namespace FileUtil {

constexpr char GetPathSeparator()
{
    return std::filesystem::path::preferred_separator;
}

// The folder of the game's private files, which goes when an account is deleted.
std::string GetPrefsDir();

// Whether it is to be fetched by a web request, as opposed to being a path.
bool IsAddress(std::string_view location);
// None when the file is missing or the request fails. A request stalls the frame.
std::optional<std::string> LoadText(const std::string& pathOrAddress);
// The same for a file that is shipped as it is, beside the content.
std::optional<std::string> LoadStreamingAssetsText(std::string_view filename);

} // namespace FileUtil
