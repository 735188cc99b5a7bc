#include "client/startup/BundleCatalogue.h"

#include "client/backend_kit/Plugin.h"
#include "client/common/BuildConfig.h"
#include "engine/base/OrderedSet.h"
#include "engine/base/Strings.h"
#include "engine/data/Json.h"
#include "engine/device/Folders.h"
#include "engine/device/WebRequest.h"
#include "engine/localisation/Translations.h"

namespace {

// The backend keeps this client's downloads under that name, whatever it runs on.
constexpr std::string_view PLATFORM_NAME = "Android";
constexpr std::string_view assetBundleDefaultVariant = "vantorgames";

std::string BuiltInUrl(const std::string& path)
{
    return std::string(kFileScheme) + (Folders::Streaming() / path).string();
}

std::string RemoteUrl(BundleHash hash)
{
    const char* urlType = BuildConfig::UseDevCDN() ? "DevURL" : "ProdURL";
    return Plugin::CallQSDKFunction("GetCDNURL", urlType, PLATFORM_NAME).GetString() + hash.ToText();
}

bool SuitsLanguage(const std::string& name)
{
    return name.ends_with(assetBundleDefaultVariant) ||
           name.ends_with("_" + ToLower(Translations::CurrentLanguageCode()));
}

BundleSource SourceOf(const std::string& name, BundleHash builtInHash, const DLCManifest& dlc)
{
    const bool useRemoteBundle = dlc.DLCEnabled && dlc.Contains(name) && dlc.GetAssetBundleHash(name) != builtInHash;
    if (!useRemoteBundle)
        return {name, BuiltInUrl("AssetBundles/" + name), builtInHash};
    const BundleHash hash = dlc.GetAssetBundleHash(name);
    return {name, RemoteUrl(hash), hash, dlc.GetAssetBundleCrc(name)};
}

} // namespace

DLCManifest DLCManifest::Read()
{
    return DLCManifest(JSONNode::GetJSONTuningRoot("dlc_" + ToLower(PLATFORM_NAME)));
}

DLCManifest::DLCManifest(const JSONNode& root)
    : DLCEnabled(root["DLCEnabled"].GetBool())
{
    for (const std::string& name : root["Hashes"].GetKeys()) {
        m_BundleHashes.Add(name, BundleHash::Parse(root.Get("Hashes", name).GetString()));
        m_BundleCRCs.Add(name, static_cast<uint32_t>(root.Get("CRCs", name).GetLong()));
    }
}

AssetBundleWhiteListTuning AssetBundleWhiteListTuning::Parse(std::string_view text)
{
    const Json json = Json::Parse(text);
    AssetBundleWhiteListTuning whiteList;
    for (const Json& entry : json.At("strings").At("array").Items())
        if (const std::string& name = entry.At("bundle_name").AsText(); !whiteList.m_bundle_dict.Contains(name))
            whiteList.m_bundle_dict.Add(name, entry.At("included_in_build").AsBool());
    return whiteList;
}

std::string BundleCatalogue::manifestUrl()
{
    return BuiltInUrl("AssetBundles/AssetBundles");
}

std::string BundleCatalogue::whitelistUrl()
{
    return BuiltInUrl("AssetBundleWhiteListTuning.json");
}

std::vector<BundleSource> BundleCatalogue::Choose(const BundleManifest& builtIn,
                                                  const AssetBundleWhiteListTuning& whiteList, const DLCManifest& dlc)
{
    OrderedSet<std::string> candidates;
    for (const std::vector<std::string>& names : {builtIn.Names(), dlc.GetAllAssetBundles()})
        for (const std::string& name : names)
            candidates.Add(name);

    std::vector<BundleSource> sources;
    for (const std::string& name : candidates)
        if ((dlc.Contains(name) || whiteList.ShouldBeIncludedInBuild(name)) && SuitsLanguage(name))
            sources.push_back(SourceOf(name, builtIn.HashOf(name), dlc));
    return sources;
}
