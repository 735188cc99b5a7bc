#include "kit/session/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>

namespace kit {
namespace {

namespace fs = std::filesystem;

[[noreturn]] void Fail(const char* action, const fs::path& path)
{
    const int error = errno;
    throw BackendError(std::string("Cannot ") + action + ' ' + path.string() + ": " + std::strerror(error));
}

struct OpenFile {
    // A save holds the team's private code, so only its owner may read it.
    OpenFile(const fs::path& path, int flags)
        : descriptor(open(path.c_str(), flags | O_CLOEXEC, 0600))
    {}

    OpenFile(const OpenFile&) = delete;

    ~OpenFile()
    {
        if (descriptor >= 0)
            close(descriptor);
    }

    const int descriptor;
};

void WriteFile(const fs::path& path, Text text)
{
    const OpenFile file(path, O_WRONLY | O_CREAT | O_TRUNC);
    if (file.descriptor < 0)
        Fail("write", path);
    while (!text.empty()) {
        const ssize_t count = write(file.descriptor, text.data(), text.size());
        if (count >= 0)
            text.remove_prefix(count);
        else if (errno != EINTR)
            Fail("write", path);
    }
}

} // namespace

std::optional<std::string> ReadFile(const fs::path& path)
{
    const OpenFile file(path, O_RDONLY);
    if (file.descriptor < 0 && errno == ENOENT)
        return std::nullopt;
    if (file.descriptor < 0)
        Fail("read", path);

    std::string text;
    char buffer[16'384];
    while (const ssize_t count = read(file.descriptor, buffer, sizeof buffer)) {
        if (count > 0)
            text.append(buffer, count);
        else if (errno != EINTR)
            Fail("read", path);
    }
    return text;
}

void ReplaceFile(const fs::path& path, Text text)
{
    // Writing reports a missing folder, and a save without its older copy is better than none.
    std::error_code ignored;
    fs::create_directories(path.parent_path(), ignored);
    const fs::path newFile = fs::path(path) += ".new";
    WriteFile(newFile, text);

    // A link and not a move, so that there is no moment without the file.
    fs::remove(OlderCopyOf(path), ignored);
    fs::create_hard_link(path, OlderCopyOf(path), ignored);
    if (rename(newFile.c_str(), path.c_str()) != 0)
        Fail("replace", path);
}

fs::path OlderCopyOf(const fs::path& path)
{
    return fs::path(path) += ".old";
}

void SyncFile(const fs::path& path)
{
    for (const fs::path& part : {path, path.parent_path()})
        if (const OpenFile file(part, O_RDONLY); file.descriptor < 0 || fsync(file.descriptor) != 0)
            Fail("flush", part);
}

std::vector<fs::path> JsonFilesIn(const fs::path& folder)
{
    std::vector<fs::path> files;
    if (fs::exists(folder))
        for (const fs::path& file : fs::directory_iterator(folder))
            if (file.extension() == ".json")
                files.push_back(file);
    std::ranges::sort(files);
    return files;
}

json::value ParseDocument(Text text, const fs::path& origin)
{
    json::value document = ParseJson(text, origin.native());
    if (!document.is_object())
        throw Error(origin.string() + " is not a JSON object");
    CheckStorable(document, origin.native());
    return document;
}

} // namespace kit
