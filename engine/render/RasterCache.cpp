/*
 * Keeps rasterised vector art under its hash and its size in whole pixels. A request that misses
 * at its exact size may be moved to a stepped size, judged by the misses of the frame before. Only
 * a new entry adds its bytes and sets off the clean-up of those unused for longest.
 */
#include "engine/render/RasterCache.h"

#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/base/Rounding.h"
#include "engine/core/Clock.h"
#include "engine/render/VectorArt.h"

#include <algorithm>

namespace engine {

namespace {

int WholeSide(float pixels)
{
    // NaN and anything up to 1 give 1, so no side is empty; 5000 is cut to 4096.
    return pixels > 1 ? RoundHalfUp(std::min<float>(pixels, RasterCache::kLongestSide)) : 1;
}

Ref<Texture> Rasterised(const VectorArt& art, int width, int height, const std::string& name)
{
    const Ref<Texture> texture = CreateAsset<Texture>(width, height);
    texture->SetName(name);
    try {
        art.Rasterise(*texture);
    } catch (const FormatError& error) {
        Log::Error("The picture '" + name + "' cannot be drawn: " + error.what());
    }
    return texture;
}

} // namespace

RasterCache::Key::Key(size_t art, Vector2 pixels)
    : art(art)
    , width(WholeSide(pixels.x))
    , height(WholeSide(pixels.y))
{}

float RasterCache::NextStep(float pixels)
{
    // For 100, twice the logarithm is about 13.3, rounded up 14 and halved 7, which gives 128.
    return pixels > 1 ? std::exp2(std::ceil(2 * std::log2(pixels)) / 2) : 1;
}

Ref<Texture> RasterCache::TextureOf(const VectorArt& art, Vector2 pixels, const std::string& name)
{
    Key key(art.Hash(), pixels);
    if (!m_rasters.contains(key) && IsChangingSize(key))
        key = Key(key.art, {NextStep(pixels.x), NextStep(pixels.y)});

    const auto [entry, isNew] = m_rasters.try_emplace(key);
    Raster& raster = entry->second;
    // Stamped before KeepToBudget, which would otherwise see the new entry as the oldest.
    raster.lastFrame = Clock::FrameCount();
    if (!raster.texture)
        raster.texture = Rasterised(art, key.width, key.height, name);
    if (isNew) {
        m_bytes += key.Bytes();
        KeepToBudget();
    }
    return raster.texture;
}

bool RasterCache::IsChangingSize(const Key& key)
{
    if (const int64_t frame = Clock::FrameCount(); frame != m_missFrame) {
        m_earlierMisses = std::exchange(m_misses, {});
        if (std::exchange(m_missFrame, frame) != frame - 1)
            m_earlierMisses.clear();
    }
    m_misses.insert(key);
    // Missed at 100 pixels in the last frame and at 103 now: changing. The same size missed in
    // both has settled, so it is made exactly.
    return !m_earlierMisses.contains(key) && std::ranges::count(m_earlierMisses, key.art, &Key::art) > 0;
}

void RasterCache::KeepToBudget()
{
    while (m_bytes > budget) {
        const auto oldest =
            std::ranges::min_element(m_rasters, {}, [](const auto& each) { return each.second.lastFrame; });
        const auto& [key, raster] = *oldest;
        if (raster.lastFrame == Clock::FrameCount())
            return;
        if (raster.texture)
            raster.texture->DestroyNow();
        // The key lies inside the entry, so its bytes are taken off before the erase.
        m_bytes -= key.Bytes();
        m_rasters.erase(oldest);
    }
}

} // namespace engine
