#include "engine/assets/AssetCollection.h"

#include "engine/assets/AssetFormat.h"
#include "engine/assets/AssetLibrary.h"
#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/core/Engine.h"

#include <algorithm>

namespace engine {

Ref<Object> LoadedFile::Find(const AssetKind& kind, std::string_view name) const
{
    for (const Ref<Object>& object : contents)
        if (const Ref<Object> found = kind.Pick(object); found && (name.empty() || found->Name() == name))
            return found;
    return {};
}

Ref<Object> LoadedFile::Take(const AssetKind& kind)
{
    const Ref<Object> found = Find(kind);
    if (found)
        ++taken.FindOrAdd(found->InstanceId());
    return found;
}

std::vector<Ref<Object>> LoadedFile::TakeAll(const AssetKind& kind)
{
    std::vector<Ref<Object>> all;
    for (const Ref<Object>& object : contents) {
        if (const Ref<Object> found = kind.Pick(object)) {
            ++taken.FindOrAdd(found->InstanceId());
            all.push_back(found);
        }
    }
    return all;
}

void LoadedFile::DestroyContents()
{
    for (const Ref<Object>& object : contents)
        if (object)
            object->DestroyNow();
}

AssetCollection::AssetCollection(std::string name, FileIndex index, Reader read)
    : m_name(std::move(name))
    , m_read(std::move(read))
    , m_index(Expanded(index))
{}

AssetCollection::AssetCollection(std::string name, const std::filesystem::path& folder)
    : AssetCollection(std::move(name), FileIndex::OfFolder(folder),
                      [folder](const std::string& path) { return Files::ReadBytes(folder / path); })
{}

FileIndex AssetCollection::Expanded(const FileIndex& files)
{
    std::vector<std::string> paths;
    for (const std::string& path : files.Paths()) {
        const AssetFormat* format = AssetFormat::Of(path);
        if (!format || !format->list) {
            paths.push_back(path);
            continue;
        }
        try {
            const std::filesystem::path file = path;
            for (const std::string& name : format->list(m_read(path))) {
                const std::string part = file.parent_path() / (name + file.extension().native());
                if (m_sharedFiles.Contains(part))
                    throw FormatError("\"" + name + "\" is in " + m_sharedFiles.ValueOr(part, "") + " already.");
                m_sharedFiles.Add(paths.emplace_back(part), path);
            }
        } catch (const std::exception& error) {
            Log::Error(m_name + "/" + path + ": " + error.what());
        }
    }
    return FileIndex(std::move(paths));
}

std::string AssetCollection::PlaceOf(const std::string& path) const
{
    const std::string* shared = m_sharedFiles.Find(path);
    return m_name + "/" + (shared ? *shared + ": " + FileIndex::NameOf(path) : path);
}

const Json& AssetCollection::ReadTemplate(const std::string& path)
{
    if (const Json* known = m_templates.Find(path))
        return *known;
    try {
        return m_templates.Add(path, Json::ParseAuthored(AsText(Read(path))));
    } catch (const FormatError& error) {
        throw FormatError(PlaceOf(path) + ": " + error.what());
    }
}

std::shared_ptr<LoadedFile> AssetCollection::Open(const std::string& path)
{
    const auto isAlive = [](const Ref<Object>& object) { return static_cast<bool>(object); };
    if (const auto* loaded = m_loaded.Find(path); loaded && std::ranges::all_of((*loaded)->contents, isAlive))
        return *loaded;

    // Listed before it is loaded, because what it refers to may refer back to it.
    const auto file = std::make_shared<LoadedFile>(LoadedFile{.path = path});
    m_loaded.Set(path, file);
    Load(*file);
    Service<AssetLibrary>().Track(file);
    return file;
}

void AssetCollection::Load(LoadedFile& file) const
{
    const AssetFormat* format = AssetFormat::Of(file.path);
    if (!format)
        return;

    const std::string name = FileIndex::NameOf(file.path);
    try {
        format->load({PlaceOf(file.path), name, Read(file.path), file.contents});
    } catch (const std::exception& error) {
        Log::Error(PlaceOf(file.path) + ": " + error.what());
        file.DestroyContents();
        file.contents.clear();
    }
    for (const Ref<Object>& object : file.contents)
        if (const Ref<Asset> asset = object.As<Asset>(); asset && asset->Name().empty())
            asset->SetName(name);
}

void AssetCollection::DestroyLoaded()
{
    for (const std::shared_ptr<LoadedFile>& file : m_loaded.Values())
        file->DestroyContents();
}

} // namespace engine
