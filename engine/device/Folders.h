#pragma once

#include <filesystem>

// Absolute paths. The three that the game writes to exist when the call returns.
namespace engine::Folders {

// Read-only: what is authored, and beside it what the build makes of that.
std::filesystem::path Packaged();
std::filesystem::path Streaming();

std::filesystem::path Persistent();
std::filesystem::path Cache();
std::filesystem::path Private();

// With all that is in it. Raises a FileError unless it is one of the three writable folders or lies inside one.
void Delete(const std::filesystem::path& folder);

// A file of the engine's own. It lies beside those folders, so deleting them spares it.
std::filesystem::path EngineFile(const std::filesystem::path& name);

} // namespace engine::Folders
