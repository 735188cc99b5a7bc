#pragma once

#include "engine/assets/AssetKind.h"
#include "engine/assets/FileIndex.h"
#include "engine/base/Bytes.h"
#include "engine/base/OrderedMap.h"
#include "engine/data/Json.h"

#include <functional>
#include <memory>

namespace engine {

// What one file was turned into. It outlives a bundle that is unloaded without its objects.
struct LoadedFile {
    // The first of that kind; with a name, of that name too.
    Ref<Object> Find(const AssetKind&, std::string_view name = {}) const;
    // For code, whose references nobody can count: what it takes stays until it is given back.
    Ref<Object> Take(const AssetKind&);
    std::vector<Ref<Object>> TakeAll(const AssetKind&);
    void DestroyContents();

    std::string path;
    std::vector<Ref<Object>> contents;
    // By instance id, how often each was taken and not given back.
    OrderedMap<int32_t, int> taken;
    // Whether another file has named it.
    bool referenced = false;
};

// The files of the resources or of one bundle.
class AssetCollection {
public:
    using Reader = std::function<Bytes(const std::string& path)>;

    // The name leads the paths in messages.
    AssetCollection(std::string name, FileIndex, Reader);
    AssetCollection(std::string name, const std::filesystem::path& folder);

    const FileIndex& Index() const { return m_index; }

    // These take a path of the index.
    std::string PlaceOf(const std::string& path) const;
    Bytes Read(const std::string& path) const { return m_read(m_sharedFiles.ValueOr(path, path)); }
    // A template's text, parsed once: many others are made of it. It stays as long as the collection.
    const Json& ReadTemplate(const std::string& path);
    // Loads it, unless all of it is loaded. A faulty file is logged once and has no contents.
    std::shared_ptr<LoadedFile> Open(const std::string& path);

    void DestroyLoaded();

private:
    // With the files that stand for many replaced by those.
    FileIndex Expanded(const FileIndex&);
    void Load(LoadedFile&) const;

    std::string m_name;
    Reader m_read;
    // For a path of the index that is one of many, the file that holds it.
    OrderedMap<std::string, std::string> m_sharedFiles;
    FileIndex m_index;
    OrderedMap<std::string, std::shared_ptr<LoadedFile>> m_loaded;
    OrderedMap<std::string, Json> m_templates;
};

} // namespace engine
