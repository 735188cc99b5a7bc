#include "engine/display/TextureStore.h"

#include "engine/base/Rounding.h"

#include <stb_rect_pack.h>

#include <algorithm>

namespace engine {

namespace {

constexpr gl::Size kAtlasSize{4096, 2048};
constexpr int kLongestSharedSide = 1024;
// Repeats the outermost pixels, so that filtering never reaches a neighbour.
constexpr int kBorder = 1;

Pixel Premultiplied(Pixel pixel)
{
    const auto scaled = [&](int part) { return static_cast<uint8_t>((part * pixel.a + 127) / 255); };
    return {scaled(pixel.r), scaled(pixel.g), scaled(pixel.b), pixel.a};
}

Pixel Straight(Pixel pixel)
{
    if (pixel.a == 0 || pixel.a == 255)
        return pixel;
    const auto scaled = [&](int part) {
        return static_cast<uint8_t>(std::min((part * 255 + pixel.a / 2) / pixel.a, 255));
    };
    return {scaled(pixel.r), scaled(pixel.g), scaled(pixel.b), pixel.a};
}

void Upload(const Texture& texture, gl::Sheet& sheet, int x, int y, int border)
{
    const gl::Size size{texture.Width() + 2 * border, texture.Height() + 2 * border};
    std::vector<Pixel> pixels(static_cast<size_t>(size.width) * size.height);
    auto to = pixels.begin();
    for (int row = -border; row < texture.Height() + border; ++row) {
        const size_t line = std::clamp(row, 0, texture.Height() - 1);
        const std::span<const Pixel> from = texture.Pixels().subspan(line * texture.Width(), texture.Width());
        to = std::fill_n(to, border, Premultiplied(from.front()));
        to = std::transform(from.begin(), from.end(), to, [](Pixel pixel) { return Premultiplied(pixel); });
        to = std::fill_n(to, border, Premultiplied(from.back()));
    }
    sheet.Write(x - border, y - border, size, pixels.data());
}

float AreaOf(Vector2 size)
{
    return size.x * size.y;
}

} // namespace

// Cells are never given back one by one: a full atlas is emptied as a whole.
class TextureStore::Atlas {
public:
    Atlas()
    {
        m_sheet.Resize(kAtlasSize);
        Empty();
    }

    void Empty()
    {
        stbrp_init_target(&m_packer, kAtlasSize.width, kAtlasSize.height, m_nodes.data(), kAtlasSize.width);
        m_isFull = false;
    }

    std::optional<Rect> Reserve(const Texture& texture)
    {
        stbrp_rect cell{.w = texture.Width() + 2 * kBorder, .h = texture.Height() + 2 * kBorder};
        if (stbrp_pack_rects(&m_packer, &cell, 1))
            return Rect{gl::Size{cell.x + kBorder, cell.y + kBorder}.ToVector(), texture.Size()};
        m_isFull = true;
        return {};
    }

    void Write(const Texture& texture, const Rect& cell)
    {
        Upload(texture, m_sheet, RoundDown(cell.min.x), RoundDown(cell.min.y), kBorder);
    }

    Place PlaceOf(const Rect& cell) const
    {
        return {&m_sheet, {cell.min / kAtlasSize.ToVector(), cell.size / kAtlasSize.ToVector()}};
    }

    bool IsFull() const { return m_isFull; }

private:
    gl::Sheet m_sheet;
    stbrp_context m_packer{};
    std::array<stbrp_node, kAtlasSize.width> m_nodes{};
    bool m_isFull = false;
};

TextureStore::TextureStore() = default;
TextureStore::~TextureStore() = default;

void TextureStore::BeginFrame()
{
    std::erase_if(m_copies, [](const auto& entry) { return !entry.second.source; });

    float wanted = 0;
    for (auto& [id, copy] : m_copies)
        if (std::exchange(copy.wasShared, false))
            wanted += AreaOf(copy.source->Size());
    // A screen that would fill it again at once must not have it emptied in every frame.
    if (!m_atlas || !m_atlas->IsFull() || wanted > AreaOf(kAtlasSize.ToVector()) / 2)
        return;
    m_atlas->Empty();
    for (auto& [id, copy] : m_copies)
        copy.cell.reset();
}

gl::Sheet& TextureStore::SheetOf(Texture& texture)
{
    Copy& copy = CopyOf(texture);
    if (!copy.sheet)
        copy.sheet.emplace();
    if (std::exchange(copy.sheetVersion, texture.Version()) != texture.Version()) {
        copy.sheet->Resize({texture.Width(), texture.Height()});
        Upload(texture, *copy.sheet, 0, 0, 0);
    }
    return *copy.sheet;
}

gl::Sheet& TextureStore::TargetOf(Texture& texture)
{
    CopyOf(texture).isTarget = true;
    return SheetOf(texture);
}

TextureStore::Place TextureStore::SharedPlaceOf(Texture& texture)
{
    Copy& copy = CopyOf(texture);
    if (copy.isTarget || std::max(texture.Width(), texture.Height()) > kLongestSharedSide)
        return {&SheetOf(texture)};

    copy.wasShared = true;
    if (!copy.cell || copy.cell->size != texture.Size()) {
        copy.cell = GetAtlas().Reserve(texture);
        copy.cellVersion.reset();
    }
    if (!copy.cell)
        return {&SheetOf(texture)};
    if (std::exchange(copy.cellVersion, texture.Version()) != texture.Version())
        m_atlas->Write(texture, *copy.cell);
    return m_atlas->PlaceOf(*copy.cell);
}

void TextureStore::ReadBack(const gl::Sheet& sheet, Texture& texture)
{
    const gl::Size size = sheet.GetSize();
    texture.Resize(size.width, size.height);
    const std::span<Pixel> pixels = texture.EditPixels();
    sheet.Aim();
    glReadPixels(0, 0, size.width, size.height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    gl::CheckErrors();
    std::ranges::transform(pixels, pixels.begin(), Straight);
}

TextureStore::Copy& TextureStore::CopyOf(Texture& texture)
{
    Copy& copy = m_copies[texture.InstanceId()];
    copy.source = &texture;
    return copy;
}

TextureStore::Atlas& TextureStore::GetAtlas()
{
    if (!m_atlas)
        m_atlas = std::make_unique<Atlas>();
    return *m_atlas;
}

} // namespace engine
