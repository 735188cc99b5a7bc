/*
 * Keeps a table from file extension to loader. An AssetFormat enters its own address, so it must
 * outlive the look-ups.
 */
#include "engine/assets/AssetFormat.h"

#include "engine/base/OrderedMap.h"

#include <filesystem>

namespace engine {

namespace {

OrderedMap<std::string, const AssetFormat*>& Formats()
{
    // Built on first use, so formats in other source files can register in whatever order they
    // start.
    static OrderedMap<std::string, const AssetFormat*> formats;
    return formats;
}

} // namespace

AssetFormat::AssetFormat(std::string_view extension, Loader loader, Lister lister)
    : load(loader)
    , list(lister)
{
    Formats().Add(extension, this);
}

const AssetFormat* AssetFormat::Of(const std::string& path)
{
    return Formats().ValueOr(std::filesystem::path(path).extension().native(), nullptr);
}

} // namespace engine
