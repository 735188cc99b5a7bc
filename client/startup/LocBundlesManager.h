#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/localisation/Translations.h"

// Lets translated assets come from the bundles.
class LocBundlesManager : public Component, public TranslatedAssetSource {
public:
    // The asset's reference count is increased. Fonts are left to the other sources.
    static Ref<Object> LoadFromBundle(const std::string& path, const AssetKind& assetType);

private:
    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;
    Ref<Object> LoadTranslated(const std::string& name, const AssetKind&) override;

    BOOST_DESCRIBE_CLASS(LocBundlesManager, (Component), (), (), ())
};
