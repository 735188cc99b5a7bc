/*
 * Reads the manifest's JSON into a map from bundle name to hash; one malformed hash fails the
 * whole parse.
 */
#include "engine/assets/BundleManifest.h"

#include "engine/data/Json.h"

namespace engine {

BundleManifest BundleManifest::Parse(std::string_view text)
{
    const Json json = Json::Parse(text);
    BundleManifest manifest;
    for (const auto& [name, hash] : json.At("bundles").Members())
        manifest.m_hashes.Add(name, BundleHash::Parse(hash.AsText()));
    return manifest;
}

} // namespace engine
