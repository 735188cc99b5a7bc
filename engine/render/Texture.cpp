/*
 * Stores a picture as a size and a fill colour, and makes the pixel buffer only when someone asks
 * for it. An empty buffer therefore means that all pixels have the fill colour. Whatever changes
 * the picture must also raise the version.
 */
#include "engine/render/Texture.h"

#include "engine/base/Error.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"

namespace engine {

REGISTER_CLASS(Texture);

Pixel Pixel::From(Color color)
{
    const auto [r, g, b, a] = color.ToBytes();
    return {r, g, b, a};
}

void CopyUpsideDown(std::span<const Pixel> from, std::span<Pixel> to, size_t width)
{
    // With six pixels and width 2, the rows from 0, 2 and 4 go to 4, 2 and 0. The width must be
    // above 0 and the source hold whole rows.
    for (size_t start = 0; start < from.size(); start += width)
        std::ranges::copy(from.subspan(start, width), to.end() - start - width);
}

Texture::Texture(int width, int height, Color fill)
    : m_fill(fill)
{
    Resize(width, height);
}

void Texture::Resize(int width, int height)
{
    if (std::min(width, height) < 1 || std::max(width, height) > kLongestSide)
        throw ArgumentError("A texture cannot be " + std::to_string(width) + " x " + std::to_string(height) +
                            " pixels");
    m_width = width;
    m_height = height;
    // The fill colour stays, so the next buffer is made in it.
    m_pixels.clear();
    m_hasPixels = false;
    ++m_version;
}

std::span<const Pixel> Texture::Pixels() const
{
    if (m_pixels.empty())
        m_pixels.assign(static_cast<size_t>(m_width) * m_height, Pixel::From(m_fill));
    return m_pixels;
}

std::span<Pixel> Texture::EditPixels()
{
    Pixels();
    m_hasPixels = true;
    ++m_version;
    return m_pixels;
}

Color Texture::PixelAt(int x, int y) const
{
    return Pixels()[IndexOf(x, y)].ToColor();
}

void Texture::SetPixel(int x, int y, Color color)
{
    // Found first, so that a place outside throws before anything counts as changed.
    const size_t index = IndexOf(x, y);
    EditPixels()[index] = Pixel::From(color);
}

void Texture::Fill(Color color)
{
    m_fill = color;
    m_pixels.clear();
    m_hasPixels = true;
    ++m_version;
}

void Texture::CopyFrom(const Texture& other)
{
    m_width = other.m_width;
    m_height = other.m_height;
    m_fill = other.m_fill;
    // This may be empty; the copied fill colour then stands for it.
    m_pixels = other.m_pixels;
    m_hasPixels = true;
    ++m_version;
}

size_t Texture::IndexOf(int x, int y) const
{
    // At width 4, the place (1, 2) is 2 * 4 + 1 = 9.
    return CheckedIndex(y, m_height) * m_width + CheckedIndex(x, m_width);
}

} // namespace engine
