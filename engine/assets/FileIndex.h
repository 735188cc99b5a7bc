#pragma once

#include "engine/base/OrderedMap.h"

#include <filesystem>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The relative paths of a set of files. Names from outside are only ever looked up here, never joined to a folder.
class FileIndex {
public:
    explicit FileIndex(std::vector<std::string> paths);

    // All files at any depth, sorted. None when the folder is missing.
    static FileIndex OfFolder(const std::filesystem::path&);
    // "Logo" for "Art/Logo.png".
    static std::string NameOf(std::string_view path);
    // "Art/Logo" for "Art/Logo.png".
    static std::string WithoutExtension(std::string_view path);

    const std::vector<std::string>& Paths() const { return m_paths; }
    bool Contains(std::string_view path) const;
    // The files at that path, whatever their extension.
    std::span<const std::string> At(std::string_view pathWithoutExtension) const;
    // The same, followed by the files of that name in other folders.
    std::span<const std::string> Named(std::string_view nameOrPath) const;

private:
    using Groups = OrderedMap<std::string, std::vector<std::string>>;

    static std::span<const std::string> Group(const Groups&, std::string_view key);

    std::vector<std::string> m_paths;
    Groups m_byPath;
    Groups m_byName;
};

} // namespace engine
