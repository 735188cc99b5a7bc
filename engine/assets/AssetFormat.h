#pragma once

#include "engine/base/Bytes.h"
#include "engine/core/Object.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A file of the resources or of a bundle while it is being loaded.
struct AssetFile {
    // For messages: "resources/Art/Logo.png".
    std::string place;
    // "Logo".
    std::string name;
    ByteView bytes;
    // The loader adds the main asset, then the sub-assets. An asset without a name gets the file's. Adding one before
    // its references are resolved lets files refer to each other.
    std::vector<Ref<Object>>& contents;
};

// Makes files with that extension loadable. A loader that throws leaves one log entry and no asset.
// Declared as a constant in a source file: const AssetFormat kPng{".png", &LoadPicture};
struct AssetFormat {
    using Loader = void (*)(const AssetFile&);
    // For a file that stands for many: their names. Each is listed and loaded like a file beside it, of the same bytes.
    using Lister = std::vector<std::string> (*)(ByteView);

    AssetFormat(std::string_view extension, Loader, Lister = nullptr);

    // Null for an unknown extension.
    static const AssetFormat* Of(const std::string& path);

    Loader load;
    Lister list;
};

// The loader of ".asset", which serves other extensions as well. The file holds one asset, {"class": "Material", ...},
// or several, [["Grip", {"class": "Mesh", ...}], ...], which refer to each other as "#Grip".
void LoadAuthoredAssets(const AssetFile&);

} // namespace engine
