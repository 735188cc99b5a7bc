#pragma once

#include "engine/assets/AssetKind.h"
#include "engine/assets/AssetRequest.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class AssetCollection;

// A set of asset files that BundleRequest has brought. While it is loaded, "Class:Name" references find them too.
class Bundle final : public Asset {
public:
    enum class LoadedObjects { Keep, Destroy };

    explicit Bundle(std::shared_ptr<AssetCollection>);

    // Relative to the bundle and with their extensions: "Art/Logo.png".
    const std::vector<std::string>& AssetPaths() const;

    // The first asset or sub-asset of that class, shared by all who ask. Empty when there is none.
    Ref<Object> Load(std::string_view path, const AssetKind&);
    // All of that class, in the file's order.
    std::vector<Ref<Object>> LoadAll(std::string_view path, const AssetKind&);

    template<class T>
    Ref<T> Load(std::string_view path)
    {
        return Load(path, AssetKind::Of<T>()).template As<T>();
    }

    template<class T>
    std::vector<Ref<T>> LoadAll(std::string_view path)
    {
        std::vector<Ref<T>> assets;
        for (const Ref<Object>& asset : LoadAll(path, AssetKind::Of<T>()))
            assets.push_back(asset.As<T>());
        return assets;
    }

    // Ends with no asset if the bundle is unloaded first.
    template<class T>
    AssetRequest LoadAsync(std::string path)
    {
        return AssetRequest([self = Ref(this), path] { return self ? self->Load(path, AssetKind::Of<T>()) : nullptr; });
    }

    // References to the bundle are empty afterwards.
    void Unload(LoadedObjects);

private:
    void OnDestroy() override { m_files.reset(); }

    std::shared_ptr<AssetCollection> m_files;
};

} // namespace engine
