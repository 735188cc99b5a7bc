#pragma once

#include "kit/core/Errors.h"
#include "kit/core/Json.h"

#include <filesystem>
#include <optional>

namespace kit {

// What a backend would answer with a server error. The client stops the game with a dialog.
struct BackendError : Error {
    using Error::Error;
};

// None if there is no such file.
std::optional<std::string> ReadFile(const std::filesystem::path&);
// The file holds its old text or the new one, whenever the process is killed. The old one stays as the older copy.
void ReplaceFile(const std::filesystem::path&, Text);
std::filesystem::path OlderCopyOf(const std::filesystem::path&);
// Waits until the file would also outlast a power cut, which takes too long to do after each command.
void SyncFile(const std::filesystem::path&);
// Those that end in ".json", by name. None in a folder that does not exist.
std::vector<std::filesystem::path> JsonFilesIn(const std::filesystem::path& folder);

// Checked as a whole: an object that can cross the boundary.
json::value ParseDocument(Text, const std::filesystem::path& origin);

} // namespace kit
