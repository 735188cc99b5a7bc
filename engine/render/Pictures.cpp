/*
 * Converts PNG or JPEG bytes to textures and textures to PNG, by way of stb_image. Rows are
 * flipped both ways, as the library has the top row first and a texture the bottom row. Unusable
 * input gives no texture, while a failed encoding throws.
 */
#include "engine/render/Pictures.h"

#include "engine/base/Error.h"

#include <stb_image.h>
#include <stb_image_write.h>

#include <algorithm>
#include <climits>

namespace engine::Pictures {

namespace {

constexpr int kChannels = sizeof(Pixel);

// The library reads more kinds than these, some of which any bytes can pass for.
bool IsPngOrJpeg(ByteView bytes)
{
    return AsText(bytes).starts_with("\x89PNG") || AsText(bytes).starts_with("\xFF\xD8\xFF");
}

} // namespace

Ref<Texture> Decode(ByteView bytes, int longestSide)
{
    // The library takes the length as an int, which a larger size would not fit.
    if (!IsPngOrJpeg(bytes) || bytes.size() > INT_MAX)
        return {};

    // The size comes first: a download of a few bytes can claim gigabytes.
    const auto length = static_cast<int>(bytes.size());
    int width = 0;
    int height = 0;
    if (!stbi_info_from_memory(bytes.data(), length, &width, &height, nullptr))
        return {};
    if (std::min(width, height) < 1 || std::max(width, height) > longestSide)
        return {};

    // Asking for kChannels gives every picture the layout of Pixel, whatever its file holds, so
    // the buffer can be read as pixels below.
    const std::unique_ptr<stbi_uc, void (*)(void*)> decoded(
        stbi_load_from_memory(bytes.data(), length, &width, &height, nullptr, kChannels), stbi_image_free);
    if (!decoded)
        return {};

    const Ref<Texture> texture = CreateAsset<Texture>(width, height);
    const std::span<Pixel> pixels = texture->EditPixels();
    CopyUpsideDown({reinterpret_cast<const Pixel*>(decoded.get()), pixels.size()}, pixels, width);
    return texture;
}

Bytes EncodePng(const Texture& texture)
{
    std::vector<Pixel> rows(texture.Pixels().size());
    CopyUpsideDown(texture.Pixels(), rows, texture.Width());

    Bytes png;
    // The library may hand over the file in several pieces, so each is added at the end.
    const auto append = [](void* to, void* data, int size) {
        Bytes& bytes = *static_cast<Bytes*>(to);
        bytes.insert(bytes.end(), static_cast<uint8_t*>(data), static_cast<uint8_t*>(data) + size);
    };
    if (!stbi_write_png_to_func(append, &png, texture.Width(), texture.Height(), kChannels, rows.data(), 0))
        throw Error("The texture '" + texture.Name() + "' cannot be written as a PNG");
    return png;
}

} // namespace engine::Pictures
