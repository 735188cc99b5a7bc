#include "engine/assets/AssetFormat.h"
#include "engine/base/Error.h"
#include "engine/render/Pictures.h"
#include "engine/render/Sprite.h"

namespace engine {

namespace {

// The texture and a sprite of all of it. A sprite with a border or an area is an asset file that names the texture.
void LoadPicture(const AssetFile& file)
{
    const Ref<Texture> texture = Pictures::Decode(file.bytes);
    if (!texture)
        throw FormatError("It is neither a PNG nor a JPEG picture");
    texture->SetName(file.name);
    file.contents.push_back(texture);
    file.contents.push_back(CreateAsset<Sprite>(texture));
}

const AssetFormat kFormats[] = {{".png", &LoadPicture}, {".jpg", &LoadPicture}, {".jpeg", &LoadPicture}};

} // namespace

} // namespace engine
