#pragma once

#include "engine/assets/AssetCollection.h"

#include <memory>
#include <optional>
#include <vector>

namespace engine {

// The module's own service: where assets can come from, and which are loaded.
class AssetLibrary {
public:
    struct Source {
        std::string place;
        const Json* json;
    };

    AssetLibrary();

    AssetCollection& BuiltIn() { return *m_builtIn; }
    // The resources are opened only once, so that a bundle of them gives the very same assets.
    std::shared_ptr<AssetCollection> OpenFolder(std::string name, const std::filesystem::path&) const;
    // A bundle's files count as long as the bundle holds them, and before those that were there earlier.
    void Add(const std::shared_ptr<AssetCollection>&);
    void Track(std::shared_ptr<LoadedFile>);
    // A template that no file holds: what it refers to is in use.
    void TrackTemplate(Ref<Object>);

    // "Class:Name", where the name is a file's or its path without extension; "Class:Name#Part" for a sub-asset.
    // Throws when there is none.
    Ref<Object> Resolve(std::string_view reference);
    // The reverse. Throws for an object that no reference leads to.
    std::string ReferenceTo(const Object&);
    // The first file of that name that holds something of that kind. Null when there is none.
    std::shared_ptr<LoadedFile> OpenNamed(std::string_view name, const AssetKind&);
    // Throws when there is none.
    Source ReadTemplate(std::string_view name) const;

    bool GiveBack(const Object&);
    void Unload(Object&);
    void UnloadUnused();

private:
    std::vector<std::shared_ptr<AssetCollection>> Collections() const;
    Ref<Object> Find(std::string_view reference);
    std::shared_ptr<LoadedFile> FileOf(const Object&) const;

    std::shared_ptr<AssetCollection> m_builtIn;
    std::vector<std::weak_ptr<AssetCollection>> m_collections;
    // By the instance ids of their contents.
    OrderedMap<int32_t, std::shared_ptr<LoadedFile>> m_files;
    std::vector<Ref<Object>> m_looseTemplates;
};

} // namespace engine
