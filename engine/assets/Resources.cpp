#include "engine/assets/Resources.h"

#include "engine/assets/AssetLibrary.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/core/Engine.h"

namespace engine {

Ref<Object> Resources::Load(std::string_view path, const AssetKind& kind)
{
    AssetCollection& resources = Service<AssetLibrary>().BuiltIn();
    for (const std::string& file : resources.Index().At(path))
        if (const Ref<Object> asset = resources.Open(file)->Take(kind))
            return asset;
    return {};
}

void Resources::ReadEach(std::string_view name, const std::function<void(std::string_view text)>& read)
{
    const AssetCollection& resources = Service<AssetLibrary>().BuiltIn();
    for (const std::string& path : resources.Index().Named(name)) {
        try {
            read(WithoutByteOrderMark(AsText(resources.Read(path))));
        } catch (const Error& error) {
            Log::Error(resources.PlaceOf(path) + ": " + error.what());
        }
    }
}

Ref<Object> Resources::Find(std::string_view name, const AssetKind& kind)
{
    const std::shared_ptr<LoadedFile> file = Service<AssetLibrary>().OpenNamed(name, kind);
    return file ? file->Take(kind) : nullptr;
}

std::vector<Ref<Object>> Resources::FindAll(std::string_view name, const AssetKind& kind)
{
    const std::shared_ptr<LoadedFile> file = Service<AssetLibrary>().OpenNamed(name, kind);
    return file ? file->TakeAll(kind) : std::vector<Ref<Object>>();
}

bool Resources::GiveBack(Ref<Object> asset)
{
    return asset && Service<AssetLibrary>().GiveBack(*asset);
}

void Resources::Unload(Ref<Object> asset)
{
    if (asset)
        Service<AssetLibrary>().Unload(*asset);
}

void Resources::UnloadUnused()
{
    Service<AssetLibrary>().UnloadUnused();
}

} // namespace engine
