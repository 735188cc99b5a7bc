#include "client/startup/LocBundlesManager.h"

#include "client/startup/AssetBundleLoader.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Font.h"
#include "engine/text/InlineSprites.h"

REGISTER_CLASS(LocBundlesManager);

Ref<Object> LocBundlesManager::LoadFromBundle(const std::string& path, const AssetKind& assetType)
{
    if (assetType.type && (*assetType.type == typeid(Font) || *assetType.type == typeid(InlineSprites)))
        return nullptr;
    const Ref<Object> asset = AssetBundleLoader::Load(path, assetType);
    AssetBundleLoader::ReferenceCountIncrease(asset);
    return asset;
}

void LocBundlesManager::OnWake()
{
    Owner()->KeepAcrossScenes();
}

void LocBundlesManager::OnEnable()
{
    Translations::AddAssetSource(this);
}

void LocBundlesManager::OnDisable()
{
    Translations::RemoveAssetSource(this);
}

Ref<Object> LocBundlesManager::LoadTranslated(const std::string& name, const AssetKind& kind)
{
    return LoadFromBundle(name, kind);
}
