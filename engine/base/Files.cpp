#include "engine/base/Files.h"

#include "engine/base/Format.h"
#include "engine/base/Strings.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>

namespace engine::Files {

namespace {

namespace fs = std::filesystem;

std::error_code LastError()
{
    return {errno, std::generic_category()};
}

void Check(std::error_code error, std::string_view action, const Path& path)
{
    if (error)
        throw FileError(Format("Cannot {0} '{1}': {2}", action, path.string(), error.message()));
}

// For system calls, which fail with a negative result.
ssize_t Check(ssize_t result, std::string_view action, const Path& path)
{
    if (result < 0)
        Check(LastError(), action, path);
    return result;
}

class Descriptor {
public:
    explicit Descriptor(int number)
        : m_number(number)
    {}
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;
    ~Descriptor() { close(m_number); }

    int Number() const { return m_number; }

private:
    int m_number;
};

template<class Content>
Content ReadAll(const Path& path)
{
    const Descriptor file(Check(open(path.c_str(), O_RDONLY | O_CLOEXEC), "read", path));
    Content content;
    typename Content::value_type block[1 << 16];
    while (const ssize_t count = Check(TEMP_FAILURE_RETRY(read(file.Number(), block, sizeof block)), "read", path))
        content.insert(content.end(), block, block + count);
    return content;
}

void WriteToDisk(const Descriptor& file, ByteView bytes, const Path& path)
{
    while (!bytes.empty())
        bytes =
            bytes.subspan(Check(TEMP_FAILURE_RETRY(write(file.Number(), bytes.data(), bytes.size())), "write", path));
    Check(fsync(file.Number()), "write", path);
}

Path Resolved(const Path& path)
{
    std::error_code error;
    const Path resolved = fs::weakly_canonical(fs::absolute(path, error), error);
    Check(error, "find", path);
    return resolved;
}

} // namespace

bool Exists(const Path& path)
{
    std::error_code ignored;
    return fs::is_regular_file(path, ignored);
}

bool FolderExists(const Path& path)
{
    std::error_code ignored;
    return fs::is_directory(path, ignored);
}

std::string ReadText(const Path& path)
{
    return std::string(WithoutByteOrderMark(ReadAll<std::string>(path)));
}

Bytes ReadBytes(const Path& path)
{
    return ReadAll<Bytes>(path);
}

void WriteText(const Path& path, std::string_view text)
{
    WriteBytes(path, AsBytes(text));
}

void WriteBytes(const Path& path, ByteView bytes)
{
    if (path.has_parent_path())
        CreateFolder(path.parent_path());
    std::string draft = path.string() + ".XXXXXX";
    const Descriptor file(Check(mkostemp(draft.data(), O_CLOEXEC), "write", path));
    try {
        WriteToDisk(file, bytes, path);
        Check(rename(draft.c_str(), path.c_str()), "write", path);
    } catch (...) {
        unlink(draft.c_str());
        throw;
    }
}

void Delete(const Path& path)
{
    if (unlink(path.c_str()) < 0 && errno != ENOENT)
        Check(LastError(), "delete", path);
}

void CreateFolder(const Path& path)
{
    std::error_code error;
    fs::create_directories(path, error);
    Check(error, "create the folder", path);
}

bool IsWithin(const Path& path, const Path& folder)
{
    if (path.empty() || folder.empty())
        return false;
    const Path relative = Resolved(path).lexically_relative(Resolved(folder));
    return !relative.empty() && *relative.begin() != "..";
}

void DeleteFolder(const Path& path, const Path& within)
{
    if (!IsWithin(path, within))
        throw FileError(Format("Will not delete '{0}': it is outside '{1}'", path.string(), within.string()));
    std::error_code error;
    fs::remove_all(path, error);
    Check(error, "delete", path);
}

std::vector<Path> List(const Path& folder)
{
    std::vector<Path> paths;
    std::error_code error;
    for (fs::directory_iterator entry(folder, error); entry != end(entry); entry.increment(error))
        paths.push_back(entry->path());
    if (error != std::errc::no_such_file_or_directory)
        Check(error, "list", folder);
    std::ranges::sort(paths);
    return paths;
}

DateTime LastWriteTime(const Path& path)
{
    struct stat status;
    Check(stat(path.c_str(), &status), "find", path);
    return DateTime::FromUnixSeconds(status.st_mtim.tv_sec) + TimeSpan::FromTicks(status.st_mtim.tv_nsec / 100);
}

Path ProgramFolder()
{
    return std::filesystem::read_symlink("/proc/self/exe").parent_path();
}

} // namespace engine::Files
