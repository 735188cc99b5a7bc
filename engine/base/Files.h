#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/DateTime.h"
#include "engine/base/Error.h"

#include <filesystem>

namespace engine {

// Its message names the path and the system's reason.
struct FileError : Error {
    using Error::Error;
};

namespace Files {

using Path = std::filesystem::path;

// Whether there is a file; a folder does not count.
bool Exists(const Path&);
bool FolderExists(const Path&);

// Without the byte order mark, if the file has one.
std::string ReadText(const Path&);
Bytes ReadBytes(const Path&);

// Creates missing folders. Whatever happens meanwhile, even a power cut, the path then has its old or its new content.
void WriteText(const Path&, std::string_view);
void WriteBytes(const Path&, ByteView);

// A missing file is no error.
void Delete(const Path&);
// With all its missing parents.
void CreateFolder(const Path&);
// Whether the path, with links and ".." resolved, is that folder or lies inside it.
bool IsWithin(const Path&, const Path& folder);
// With all that is in it. Refuses a folder that is not within the other one.
void DeleteFolder(const Path&, const Path& within);
// The files and folders directly in it, sorted; none if it is missing.
std::vector<Path> List(const Path& folder);

DateTime LastWriteTime(const Path&);

// Where the running program lies.
Path ProgramFolder();

} // namespace Files

} // namespace engine
