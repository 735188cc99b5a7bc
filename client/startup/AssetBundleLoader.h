#pragma once

#include "client/Prelude.h"
#include "client/common/Singleton.h"
#include "engine/assets/Bundle.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/OrderedSet.h"

struct BundleSource;

// Brings the bundles at every boot, and then finds assets by name: AssetBundleLoader::Load<Sprite>("coin").
// The engine keeps the index of names, in which a later bundle hides an earlier one's file. The shipped bundle is
// content/resources, so the look-ups need no instance.
class AssetBundleLoader : public PersistentSingleton<AssetBundleLoader> {
public:
    // Unloads the bundles, though not what was taken from them, and loads them again. An earlier load is dropped.
    void Initialize();

    bool Finish_Loading = false;
    // Empty after a success.
    std::string Loading_Error;

    // These log an error and give nothing when there is no such asset.
    static Ref<Object> Load(std::string_view assetName, const AssetKind&);

    template<class T>
    static Ref<T> Load(std::string_view assetName)
    {
        return Load(assetName, AssetKind::Of<T>()).template As<T>();
    }

    // With its sub-assets.
    template<class T>
    static std::vector<Ref<T>> LoadAll(std::string_view assetName)
    {
        std::vector<Ref<T>> assets;
        for (const Ref<Object>& asset : LoadAll(assetName, AssetKind::Of<T>()))
            assets.push_back(asset.As<T>());
        return assets;
    }

    template<class T>
    static AssetRequest LoadAsync(std::string assetName)
    {
        return AssetRequest([assetName] { return Load(assetName, AssetKind::Of<T>()); });
    }

    // An asset is unloaded when the last who counted it gives it back. Both ignore an empty reference.
    static void ReferenceCountIncrease(Ref<Object>);
    static void ReferenceCountDecrease(Ref<Object>);

private:
    static std::vector<Ref<Object>> LoadAll(std::string_view assetName, const AssetKind&);

    void OnDestroy() override;

    Routine LoadBundles();
    Routine LoadBundle(BundleSource);
    void Store(const std::string& name, Ref<Bundle>);
    void Finish(std::string error);
    void UnloadBundles();

    std::vector<RoutineHandle> m_routines;
    OrderedSet<std::string> m_loading_bundles;
    OrderedMap<std::string, Ref<Bundle>> m_bundles;

    BOOST_DESCRIBE_CLASS(AssetBundleLoader, (PersistentSingleton<AssetBundleLoader>), (), (), ())
};
