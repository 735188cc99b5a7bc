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

// A full disk, or a folder without permission. The player is told the reason too, since nobody else can mend it.
struct DiskError : BackendError {
    using BackendError::BackendError;
};

// Keeps other processes out of a folder until it ends, or its process does.
class FolderLock {
public:
    FolderLock() = default;
    FolderLock(const FolderLock&) = delete;
    ~FolderLock();

    // Makes the folder. False while another process holds it.
    bool Take(const std::filesystem::path& folder);

private:
    int m_descriptor = -1;
};

// None if there is no such file.
std::optional<std::string> ReadFile(const std::filesystem::path&);
// Whether what is written must also outlast a power cut, which takes too long to wait for after each command.
enum class Flushed { No, Yes };
// The file holds its old text or the new one, whenever the process is killed.
void ReplaceFile(const std::filesystem::path&, Text, Flushed = Flushed::No);
// Waits until the file, or the folder's list of names, would outlast a power cut.
void Flush(const std::filesystem::path&);
// Those that end in ".json", by name. None in a folder that does not exist.
std::vector<std::filesystem::path> JsonFilesIn(const std::filesystem::path& folder);

// Checked as a whole: an object that can cross the boundary.
json::value ParseDocument(Text, const std::filesystem::path& origin);

} // namespace kit
