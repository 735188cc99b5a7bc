#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/JSONNode.h"
#include "engine/assets/BundleManifest.h"
#include "engine/base/OrderedMap.h"

// One bundle to load, and where from.
struct BundleSource {
    std::string name;
    std::string address;
    BundleHash hash;
    // 0 is not checked.
    uint32_t crc = 0;
};

// What the backend offers to download.
class DLCManifest {
public:
    // From the kit's tuning. Throws FormatError for a hash that is none.
    static DLCManifest Read();
    explicit DLCManifest(const JSONNode& root);

    std::vector<std::string> GetAllAssetBundles() const { return m_BundleHashes.Keys(); }
    bool Contains(std::string_view name) const { return m_BundleHashes.Contains(name); }
    BundleHash GetAssetBundleHash(std::string_view name) const { return m_BundleHashes.At(name); }
    uint32_t GetAssetBundleCrc(std::string_view name) const { return m_BundleCRCs.At(name); }

    bool DLCEnabled;

private:
    OrderedMap<std::string, BundleHash> m_BundleHashes;
    OrderedMap<std::string, uint32_t> m_BundleCRCs;
};

// Which of the manifest's bundles the package really holds.
class AssetBundleWhiteListTuning {
public:
    // Throws for another form.
    static AssetBundleWhiteListTuning Parse(std::string_view text);

    bool ShouldBeIncludedInBuild(std::string_view name) const { return m_bundle_dict.ValueOr(name, true); }

private:
    OrderedMap<std::string, bool> m_bundle_dict;
};

namespace BundleCatalogue {

std::string manifestUrl();
std::string whitelistUrl();

// The bundles for all languages and for the current one, each in its newest version.
std::vector<BundleSource> Choose(const BundleManifest& builtIn, const AssetBundleWhiteListTuning&, const DLCManifest&);

} // namespace BundleCatalogue
