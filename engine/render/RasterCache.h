#pragma once

#include "engine/render/Texture.h"

#include <compare>
#include <map>
#include <set>

namespace engine {

class VectorArt;

// The textures that vector art has been rasterised into. Beyond its budget, those that were not drawn for the longest
// time are destroyed, but none in the frame in which it was asked for.
class RasterCache {
public:
    static constexpr int kLongestSide = 4096;

    // The next of the lengths 1, 1.4, 2, 2.8, 4 …: what grows or shrinks meets only a few of them.
    static float NextStep(float pixels);

    // Of that size, unless the art is wanted at another one in every frame: then in steps. Broken art is logged under
    // the name and stays clear.
    Ref<Texture> TextureOf(const VectorArt&, Vector2 pixels, const std::string& name);
    size_t Bytes() const { return m_bytes; }

    size_t budget = 96 << 20;

private:
    struct Key {
        Key(size_t art, Vector2 pixels);

        size_t Bytes() const { return sizeof(Pixel) * width * height; }
        auto operator<=>(const Key&) const = default;

        size_t art;
        int width;
        int height;
    };

    struct Raster {
        Ref<Texture> texture;
        int64_t lastFrame = 0;
    };

    // Of one that is not in the cache.
    bool IsChangingSize(const Key&);
    void KeepToBudget();

    std::map<Key, Raster> m_rasters;
    size_t m_bytes = 0;
    // What was not found in the frame of the last miss, and in the frame before it.
    int64_t m_missFrame = 0;
    std::set<Key> m_misses;
    std::set<Key> m_earlierMisses;
};

} // namespace engine
