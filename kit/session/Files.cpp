#include "kit/session/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>

namespace kit {
namespace {

namespace fs = std::filesystem;

[[noreturn]] void Fail(const char* action, const fs::path& path)
{
    const int error = errno;
    throw DiskError(std::string("Cannot ") + action + ' ' + path.string() + ": " + std::strerror(error));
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

FolderLock::~FolderLock()
{
    if (m_descriptor >= 0)
        close(m_descriptor);
}

bool FolderLock::Take(const fs::path& folder)
{
    if (m_descriptor < 0) {
        std::error_code failure;
        fs::create_directories(folder, failure);
        m_descriptor = open(folder.c_str(), O_RDONLY | O_CLOEXEC);
        // That the folder is missing says less than why it could not be made.
        if (m_descriptor < 0 && errno == ENOENT)
            errno = failure.value();
    }
    if (m_descriptor < 0)
        Fail("open", folder);
    // A file system that has no locks must not keep the player out.
    return flock(m_descriptor, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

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

void ReplaceFile(const fs::path& path, Text text, Flushed flushed)
{
    // Writing reports a missing folder.
    std::error_code ignored;
    fs::create_directories(path.parent_path(), ignored);
    const fs::path newFile = fs::path(path) += ".new";
    WriteFile(newFile, text);

    if (flushed == Flushed::Yes)
        Flush(newFile);
    if (rename(newFile.c_str(), path.c_str()) != 0)
        Fail("replace", path);
    if (flushed == Flushed::Yes)
        Flush(path.parent_path());
}

void Flush(const fs::path& path)
{
    if (const OpenFile file(path, O_RDONLY); file.descriptor < 0 || fsync(file.descriptor) != 0)
        Fail("flush", path);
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
