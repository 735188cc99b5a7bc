#pragma once

#include "engine/core/Object.h"
#include "engine/math/Color.h"
#include "engine/math/Vector.h"

#include <cstdint>
#include <span>
#include <vector>

namespace engine {

// Its colour is not multiplied by its alpha.
struct Pixel {
    uint8_t r = 0;
    uint8_t g = 0;
    uint8_t b = 0;
    uint8_t a = 0;

    static Pixel From(Color);
    constexpr Color ToColor() const { return Color::FromBytes(r, g, b, a); }

    bool operator==(const Pixel&) const = default;
};

// Files have the top row first.
void CopyUpsideDown(std::span<const Pixel> from, std::span<Pixel> to, size_t width);

// A picture in memory, which a camera can also draw into. Pixel (0, 0) and texture coordinate (0, 0) are the bottom
// left.
class Texture : public Asset {
public:
    static constexpr int kLongestSide = 16384;

    Texture() = default;
    Texture(int width, int height, Color fill = Colors::kClear);

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    Vector2 Size() const { return {static_cast<float>(m_width), static_cast<float>(m_height)}; }
    // Drops the pixels. Throws for a side below 1 or above kLongestSide.
    void Resize(int width, int height);

    // False until something was drawn or written into it.
    bool HasPixels() const { return m_hasPixels; }
    // Another number after every change, so that whoever holds a copy knows when to renew it.
    uint32_t Version() const { return m_version; }

    // Row by row from the bottom. Good until the next Resize or Fill.
    std::span<const Pixel> Pixels() const;
    // Counts as one change: ask again for the next one.
    std::span<Pixel> EditPixels();
    // These two throw for a place outside the texture.
    Color PixelAt(int x, int y) const;
    void SetPixel(int x, int y, Color);
    void Fill(Color);
    // Takes over the other's size and pixels.
    void CopyFrom(const Texture&);

    void OnLoaded() override { Resize(m_width, m_height); }

private:
    size_t IndexOf(int x, int y) const;

    int m_width = 1;
    int m_height = 1;
    Color m_fill = Colors::kClear;
    // Made on first use: most targets of a run without a window are never looked at.
    mutable std::vector<Pixel> m_pixels;
    uint32_t m_version = 0;
    bool m_hasPixels = false;

    BOOST_DESCRIBE_CLASS(Texture, (Asset), (), (), (m_width, m_height, m_fill))
};

} // namespace engine
