#pragma once

#include <filesystem>

namespace app {

// Two games on one data folder would write over each other's saves, preferences and log. The lock ends with its
// process, however that ends.
class DataFolderLock {
public:
    // Throws if another process has the folder.
    explicit DataFolderLock(const std::filesystem::path& folder);
    DataFolderLock(const DataFolderLock&) = delete;
    ~DataFolderLock();

private:
    int m_descriptor;
};

} // namespace app
