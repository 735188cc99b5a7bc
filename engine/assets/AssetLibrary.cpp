/*
 * Finds assets by reference across the open collections and decides when loaded files may go.
 * Look-ups walk the collections from the newest bundle to the resources and open files on the way.
 * Track records a file under the ids of its contents, and FileOf leads back from an object to its
 * file. Unload respects the referenced mark on a file, while UnloadUnused goes by takes and by
 * what can be reached.
 */
#include "engine/assets/AssetLibrary.h"

#include "engine/assets/Reachable.h"
#include "engine/assets/Templates.h"
#include "engine/base/Error.h"
#include "engine/core/Component.h"
#include "engine/core/Scene.h"
#include "engine/device/Folders.h"

#include <algorithm>

namespace engine {

namespace {

std::filesystem::path ResourcesFolder()
{
    return Folders::Packaged() / "resources";
}

} // namespace

AssetLibrary::AssetLibrary()
    : m_builtIn(std::make_shared<AssetCollection>("resources", ResourcesFolder()))
    , m_collections{m_builtIn}
{}

std::shared_ptr<AssetCollection> AssetLibrary::OpenFolder(std::string name, const std::filesystem::path& folder) const
{
    // An error, such as a folder that does not exist, counts as a different folder here instead of
    // throwing.
    if (std::error_code missing; std::filesystem::equivalent(folder, ResourcesFolder(), missing))
        return m_builtIn;
    return std::make_shared<AssetCollection>(std::move(name), folder);
}

void AssetLibrary::Add(const std::shared_ptr<AssetCollection>& collection)
{
    // The resources always count, and always last.
    if (collection == m_builtIn)
        return;
    std::erase_if(m_collections, [](const auto& other) { return other.expired(); });
    m_collections.insert(m_collections.begin(), collection);
}

void AssetLibrary::Track(std::shared_ptr<LoadedFile> file)
{
    for (const Ref<Object>& object : file->contents)
        m_files.Set(object.GetHandle().id, file);
}

void AssetLibrary::TrackTemplate(Ref<Object> root)
{
    std::erase(m_looseTemplates, nullptr);
    m_looseTemplates.push_back(root);
}

std::vector<std::shared_ptr<AssetCollection>> AssetLibrary::Collections() const
{
    // Strong pointers keep the collections alive for the whole look-up, even if loading a file
    // changes the list.
    std::vector<std::shared_ptr<AssetCollection>> collections;
    for (const auto& entry : m_collections)
        if (auto collection = entry.lock())
            collections.push_back(std::move(collection));
    return collections;
}

Ref<Object> AssetLibrary::Find(std::string_view reference)
{
    const size_t colon = reference.find(':');
    if (colon == reference.npos)
        return {};
    const AssetKind kind = AssetKind::Named(std::string(reference.substr(0, colon)));
    const std::string_view name = reference.substr(colon + 1);
    // For "Mesh:Art/Car#Wheel" the kind is Mesh, the file Art/Car and the part Wheel. Without a #
    // the part is empty and the first of that kind will do.
    const size_t mark = name.find('#');

    for (const auto& collection : Collections()) {
        for (const std::string& path : collection->Index().Named(name.substr(0, mark))) {
            const std::shared_ptr<LoadedFile> file = collection->Open(path);
            if (const Ref<Object> found = file->Find(kind, mark == name.npos ? "" : name.substr(mark + 1))) {
                // From now on Unload leaves this file alone, since holders of resolved references
                // are not counted.
                file->referenced = true;
                return found;
            }
        }
    }
    return {};
}

Ref<Object> AssetLibrary::Resolve(std::string_view reference)
{
    if (const Ref<Object> found = Find(reference))
        return found;
    throw FormatError("There is no \"" + std::string(reference) + "\" in the resources or the loaded bundles.");
}

// Unlike Find, this leaves the file unmarked, so a later Unload can still destroy it.
std::shared_ptr<LoadedFile> AssetLibrary::OpenNamed(std::string_view name, const AssetKind& kind)
{
    for (const auto& collection : Collections())
        for (const std::string& path : collection->Index().Named(name))
            if (std::shared_ptr<LoadedFile> file = collection->Open(path); file->Find(kind))
                return file;
    return {};
}

std::shared_ptr<LoadedFile> AssetLibrary::FileOf(const Object& object) const
{
    const auto* component = dynamic_cast<const Component*>(&object);
    return m_files.ValueOr(component ? component->Owner()->InstanceId() : object.InstanceId(), nullptr);
}

// Tries the short forms first. For a Mesh named Grip in Art/Car.asset these are Mesh:Car,
// Mesh:Car#Grip, Mesh:Art/Car and Mesh:Art/Car#Grip. The form must lead back to this very object,
// because a file of the same name in a newer bundle, or an earlier asset in this file, can answer
// to it instead.
std::string AssetLibrary::ReferenceTo(const Object& object)
{
    if (const std::shared_ptr<LoadedFile> file = FileOf(object))
        for (const std::string& name : {FileIndex::NameOf(file->path), FileIndex::WithoutExtension(file->path)})
            for (const std::string& part : {std::string(), "#" + object.Name()})
                if (std::string reference = object.ClassName() + ":" + name + part; Find(reference) == &object)
                    return reference;
    throw ArgumentError("The " + object.ClassName() + " \"" + object.Name() +
                        "\" is neither in this file nor an asset.");
}

// Files of other formats may share the name, so the extension decides. The JSON belongs to the
// collection and is valid only as long as that lives.
AssetLibrary::Source AssetLibrary::ReadTemplate(std::string_view name) const
{
    for (const auto& collection : Collections())
        for (const std::string& path : collection->Index().Named(name))
            if (path.ends_with(Templates::kExtension))
                return {collection->PlaceOf(path), &collection->ReadTemplate(path)};
    throw LookupError("There is no template \"" + std::string(name) + "\" in the resources or the loaded bundles.");
}

// True while further takes remain. An asset taken twice gives true on the first call and false on
// the second; false also comes for one that was not taken.
bool AssetLibrary::GiveBack(const Object& asset)
{
    const std::shared_ptr<LoadedFile> file = FileOf(asset);
    int* takes = file ? file->taken.Find(asset.InstanceId()) : nullptr;
    if (!takes)
        return false;
    if (--*takes > 0)
        return true;
    file->taken.Remove(asset.InstanceId());
    return false;
}

void AssetLibrary::Unload(Object& asset)
{
    const std::shared_ptr<LoadedFile> file = FileOf(asset);
    if (!file)
        return;
    file->taken.Remove(asset.InstanceId());
    if (file->referenced)
        return;

    // Half a template is of no use to anyone.
    if (dynamic_cast<Asset*>(&asset))
        asset.DestroyNow();
    else if (file->taken.empty())
        file->DestroyContents();
    // An emptied reference still knows its id, so the entries can be removed after the objects are
    // destroyed.
    if (std::ranges::all_of(file->contents, [](const Ref<Object>& object) { return !object; }))
        for (const Ref<Object>& object : file->contents)
            m_files.Remove(object.GetHandle().id);
}

void AssetLibrary::UnloadUnused()
{
    // What must stay is traced from the loose templates, the scene roots and the files with a take
    // left; the referenced mark plays no part.
    std::vector<Ref<Object>> inUse = m_looseTemplates;
    for (const Ref<SceneObject>& root : Scenes::Roots())
        inUse.push_back(root);
    for (const auto& [id, file] : m_files)
        if (!file->taken.empty())
            inUse.insert(inUse.end(), file->contents.begin(), file->contents.end());

    // The parts of one file may need each other in ways that their fields do not show.
    const OrderedSet<int32_t> reached = Reachable(inUse, [&](const Object& object) {
        const std::shared_ptr<LoadedFile> file = FileOf(object);
        return file ? file->contents : std::vector<Ref<Object>>();
    });

    for (const int32_t id : m_files.Keys()) {
        const std::shared_ptr<LoadedFile> file = m_files.ValueOr(id, nullptr);
        if (!file || reached.Contains(id))
            continue;
        // The local pointer keeps the file's list alive after its entry is gone.
        m_files.Remove(id);
        for (const Ref<Object>& object : file->contents)
            if (object && object->InstanceId() == id)
                object->DestroyNow();
    }
}

} // namespace engine
