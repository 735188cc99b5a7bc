#include "engine/assets/AssetFormat.h"

#include "engine/base/OrderedMap.h"

namespace engine {

namespace {

OrderedMap<std::string, AssetFormat::Loader>& Loaders()
{
    static OrderedMap<std::string, AssetFormat::Loader> loaders;
    return loaders;
}

} // namespace

AssetFormat::AssetFormat(std::string_view extension, Loader loader)
{
    Loaders().Add(extension, loader);
}

AssetFormat::Loader AssetFormat::Find(std::string_view extension)
{
    return Loaders().ValueOr(extension, nullptr);
}

} // namespace engine
