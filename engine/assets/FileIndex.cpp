/*
 * Groups relative paths under two keys, the path without its extension and the bare file name, so
 * that lookups need neither the disk nor the extension.
 */
#include "engine/assets/FileIndex.h"

#include "engine/base/Files.h"

#include <algorithm>

namespace engine {

namespace fs = std::filesystem;

FileIndex::FileIndex(std::vector<std::string> paths)
    : m_paths(std::move(paths))
{
    for (const std::string& path : m_paths)
        m_byPath.FindOrAdd(WithoutExtension(path)).push_back(path);

    // Starting from the path groups puts exact matches first: "Logo" gives "Logo.png" before
    // "Art/Logo.png". A path without a folder is under its name already and would be listed twice.
    m_byName = m_byPath;
    for (const std::string& path : m_paths)
        if (path.find('/') != path.npos)
            m_byName.FindOrAdd(NameOf(path)).push_back(path);
}

FileIndex FileIndex::OfFolder(const fs::path& folder)
{
    std::vector<std::string> paths;
    if (Files::FolderExists(folder))
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder))
            if (entry.is_regular_file())
                paths.push_back(entry.path().lexically_relative(folder));
    // The directory iterator has no set order; sorting keeps the order within each group the same
    // on every run.
    std::ranges::sort(paths);
    return FileIndex(std::move(paths));
}

std::string FileIndex::NameOf(std::string_view path)
{
    return fs::path(path).stem();
}

std::string FileIndex::WithoutExtension(std::string_view path)
{
    return fs::path(path).replace_extension();
}

bool FileIndex::Contains(std::string_view path) const
{
    return std::ranges::count(At(WithoutExtension(path)), path) > 0;
}

std::span<const std::string> FileIndex::At(std::string_view pathWithoutExtension) const
{
    return Group(m_byPath, pathWithoutExtension);
}

std::span<const std::string> FileIndex::Named(std::string_view nameOrPath) const
{
    return Group(m_byName, nameOrPath);
}

std::span<const std::string> FileIndex::Group(const Groups& groups, std::string_view key)
{
    // The span points into the index and must not outlive it. An unknown key gives an empty span.
    const std::vector<std::string>* paths = groups.Find(key);
    return paths ? *paths : std::span<const std::string>();
}

} // namespace engine
