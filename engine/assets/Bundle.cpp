/*
 * Hands out the assets of one collection. The library holds that collection only weakly, so a
 * bundle that lets go of its files also stops serving references to them, unless something else
 * holds the collection.
 */
#include "engine/assets/Bundle.h"

#include "engine/assets/AssetLibrary.h"
#include "engine/core/Engine.h"

namespace engine {

Bundle::Bundle(std::shared_ptr<AssetCollection> files)
    : m_files(std::move(files))
{
    Service<AssetLibrary>().Add(m_files);
}

const std::vector<std::string>& Bundle::AssetPaths() const
{
    return m_files->Index().Paths();
}

Ref<Object> Bundle::Load(std::string_view path, const AssetKind& kind)
{
    // Open expects a path of the index, so an unknown one has to end here.
    if (!m_files->Index().Contains(path))
        return {};
    return m_files->Open(std::string(path))->Take(kind);
}

std::vector<Ref<Object>> Bundle::LoadAll(std::string_view path, const AssetKind& kind)
{
    if (!m_files->Index().Contains(path))
        return {};
    return m_files->Open(std::string(path))->TakeAll(kind);
}

void Bundle::Unload(LoadedObjects objects)
{
    // Has to come first, because destroying the bundle releases the collection.
    if (objects == LoadedObjects::Destroy)
        m_files->DestroyLoaded();
    DestroyNow();
}

} // namespace engine
