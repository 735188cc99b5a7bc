#include "engine/text/GlyphAtlas.h"

#include "engine/base/Rounding.h"

#include <algorithm>

namespace engine {

namespace {

// Keeps a filtered glyph from picking up its neighbours.
constexpr int kGlyphGap = 2;

constexpr float kLargestExactSize = 64;
constexpr float kLargestGlyph = 256;
constexpr int kSharedSizeStep = 8;

Vector2 ToUv(int x, int y)
{
    return Vector2{static_cast<float>(x), static_cast<float>(y)} / GlyphAtlas::kPageSide;
}

} // namespace

int GlyphAtlas::PixelSizeFor(float wanted)
{
    if (wanted <= kLargestExactSize)
        return std::max(RoundHalfUp(wanted), 1);
    return RoundUp(std::min(kLargestGlyph, wanted) / kSharedSizeStep) * kSharedSizeStep;
}

GlyphAtlas::Place GlyphAtlas::Add(const uint8_t* coverage, int width, int height)
{
    if (std::min(width, height) <= 0 || std::max(width, height) > kPageSide - 2 * kGlyphGap)
        return {};
    MakeRoom(width, height);

    const std::span<Pixel> pixels = m_page->EditPixels();
    for (int row = 0; row < height; ++row) {
        Pixel* target = &pixels[(m_shelfBottom + height - 1 - row) * kPageSide + m_x];
        for (int column = 0; column < width; ++column)
            target[column].a = coverage[row * width + column];
    }

    const Place place{m_page, {ToUv(m_x, m_shelfBottom), ToUv(width, height)}};
    m_x += width + kGlyphGap;
    m_shelfTop = std::max(m_shelfTop, m_shelfBottom + height + kGlyphGap);
    return place;
}

void GlyphAtlas::MakeRoom(int width, int height)
{
    if (m_x + width + kGlyphGap > kPageSide) {
        m_x = kGlyphGap;
        m_shelfBottom = m_shelfTop;
    }
    if (m_page && m_shelfBottom + height + kGlyphGap <= kPageSide)
        return;
    // Clear white, since clear black would darken the edges of a filtered glyph.
    m_page = CreateAsset<Texture>(kPageSide, kPageSide, Colors::kWhite.WithAlpha(0));
    m_page->SetName("Glyphs");
    m_x = m_shelfBottom = m_shelfTop = kGlyphGap;
}

} // namespace engine
