#include "client/startup/AssetBundleLoader.h"

#include "client/common/events/BootEvents.h"
#include "client/startup/BundleCatalogue.h"
#include "engine/assets/BundleRequest.h"
#include "engine/assets/Resources.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Sprite.h"

REGISTER_CLASS(AssetBundleLoader);

namespace {

constexpr int kAttempts = 3;

// By instance id.
OrderedMap<int32_t, int> s_loaded_assets;

const StartupHook kReloadCounts{StartupHook::Reset, [] { s_loaded_assets.Clear(); }};

void LogMissing(std::string_view assetName)
{
    Log::Error(Format("Cannot find asset: {0} in asset bundles", assetName));
}

Ref<Bundle> TryTakeBundle(BundleRequest& request)
try {
    return request.TakeBundle();
} catch (const std::exception& error) {
    Log::Warning(error.what());
    return nullptr;
}

} // namespace

void AssetBundleLoader::OnDestroy()
{
    UnloadBundles();
    PersistentSingleton::OnDestroy();
}

void AssetBundleLoader::Initialize()
{
    for (const RoutineHandle& routine : std::exchange(m_routines, {}))
        routine.Stop();
    Finish_Loading = false;
    Loading_Error.clear();
    UnloadBundles();
    m_routines.push_back(StartRoutine(LoadBundles()));
}

Routine AssetBundleLoader::LoadBundles()
{
    Log::Info("[Asset Bundle] Reading Asset Bundle Settings from: " + BundleCatalogue::manifestUrl());
    const WebRequest manifest(BundleCatalogue::manifestUrl());
    co_await manifest;
    Log::Info("[Asset Bundle] Reading Asset Bundle WhiteList from: " + BundleCatalogue::whitelistUrl());
    const WebRequest whiteList(BundleCatalogue::whitelistUrl());
    co_await whiteList;
    if (!manifest.Succeeded() || !whiteList.Succeeded())
        co_return Finish((manifest.Succeeded() ? whiteList : manifest).ErrorText());

    std::vector<BundleSource> sources;
    try {
        sources = BundleCatalogue::Choose(BundleManifest::Parse(manifest.Text()),
                                          AssetBundleWhiteListTuning::Parse(whiteList.Text()), DLCManifest::Read());
    } catch (const std::exception& error) {
        co_return Finish(error.what());
    }

    for (const BundleSource& source : sources) {
        m_loading_bundles.Add(source.name);
        m_routines.push_back(StartRoutine(LoadBundle(source)));
    }
    EventManager::Raise(GameEvents::BundleTotalEvent(m_loading_bundles.size()));
    co_await Until([&] { return m_loading_bundles.empty(); });
    Finish("");
}

Routine AssetBundleLoader::LoadBundle(BundleSource source)
{
    std::string error;
    for (int attempt = 0; attempt < kAttempts; ++attempt) {
        if (attempt > 0)
            Log::Warning("[Asset Bundle] Retry " + source.address);
        BundleRequest request(source.address, source.hash, source.crc);
        Log::Info(Format("[Asset Bundle] Reading Asset Bundles from: {0} for Hash: {1}", source.address,
                         source.hash.ToText()));
        co_await request;

        error = request.ErrorText();
        if (!error.empty()) {
            Log::Warning(Format("[Asset Bundle] Reading {0} Error! ({1})", source.address, error));
            continue;
        }
        if (const Ref<Bundle> bundle = TryTakeBundle(request))
            co_return Store(source.name, bundle);

        Log::Warning(Format("[Asset Bundle] Parsing Content from {0} Error!", source.address));
        Guard([&] { BundleRequest::RemoveCached(source.hash); });
        error = "[Parsing Error] " + source.address;
    }
    Finish(error);
}

void AssetBundleLoader::Store(const std::string& name, Ref<Bundle> bundle)
{
    m_bundles.Set(name, bundle);
    Log::Info("[Asset Bundle] Bundle stored: " + name);
    m_loading_bundles.Remove(name);
    EventManager::Raise(GameEvents::BundleFinishEvent());
}

void AssetBundleLoader::Finish(std::string error)
{
    Loading_Error = std::move(error);
    Finish_Loading = true;
}

void AssetBundleLoader::UnloadBundles()
{
    for (const Ref<Bundle>& bundle : m_bundles.Values())
        if (bundle)
            bundle->Unload(Bundle::LoadedObjects::Keep);
    m_bundles.Clear();
    m_loading_bundles.Clear();
}

Ref<Object> AssetBundleLoader::Load(std::string_view assetName, const AssetKind& kind)
{
    const Ref<Object> asset = Resources::Find(assetName, kind);
    if (!asset)
        LogMissing(assetName);
    return asset;
}

std::vector<Ref<Object>> AssetBundleLoader::LoadAll(std::string_view assetName, const AssetKind& kind)
{
    std::vector<Ref<Object>> assets = Resources::FindAll(assetName, kind);
    if (assets.empty())
        LogMissing(assetName);
    return assets;
}

void AssetBundleLoader::ReferenceCountIncrease(Ref<Object> asset)
{
    if (asset)
        ++s_loaded_assets.FindOrAdd(asset->InstanceId());
}

void AssetBundleLoader::ReferenceCountDecrease(Ref<Object> asset)
{
    if (!asset)
        return;
    int* count = s_loaded_assets.Find(asset->InstanceId());
    if (!count)
        return Log::Error(Format("Cannot find asset: {0} to unload", asset->Name()));
    const bool isHeldByOthers = Resources::GiveBack(asset);
    if (--*count > 0)
        return;

    s_loaded_assets.Remove(asset->InstanceId());
    // Most code loads a picture without counting it, and must not lose it.
    if (isHeldByOthers)
        return;
    // A sprite that is only a piece of its texture shares that with others.
    if (const Ref<Sprite> sprite = asset.As<Sprite>(); sprite && sprite->area == Rect())
        Resources::Unload(sprite->texture);
    Resources::Unload(asset);
}
