#include "engine/text/TextRenderer.h"

#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/render/RasterCache.h"
#include "engine/text/ShapedText.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace engine {

REGISTER_CLASS(TextRenderer);

namespace {

// The bounds of the pixels that the style's size gets.
constexpr float kSmallestPixelSize = 16;
constexpr float kLargestPixelSize = 256;
constexpr int kGap = 2;

// Whole pixels of a texture.
struct Block {
    explicit Block(const TextCharacter& character)
        : texture(character.texture->InstanceId())
    {
        const Vector2 size = character.texture->Size();
        const Rect area = Rect{character.uv.min * size, character.uv.size * size}.Intersection({{}, size});
        x = RoundDown(area.min.x);
        y = RoundDown(area.min.y);
        width = RoundDown(area.size.x);
        height = RoundDown(area.size.y);
    }

    auto operator<=>(const Block&) const = default;

    int32_t texture;
    int x;
    int y;
    int width;
    int height;
};

// A surface has one texture, while characters come from pages of glyphs and from sprites. This copies their pictures
// onto the sheet and points them there. Those for which even the largest sheet has no room are dropped.
void GatherPictures(std::vector<TextCharacter>& characters, Texture& sheet)
{
    std::map<Block, int> cells;
    int cellSide = 1;
    for (const TextCharacter& character : characters) {
        const Block block(character);
        cells.try_emplace(block, cells.size());
        cellSide = std::max({cellSide, block.width + kGap, block.height + kGap});
    }
    const int columns = std::min(RoundUp(std::sqrt(cells.size())), RasterCache::kLongestSide / cellSide);
    std::erase_if(characters, [&](const TextCharacter& each) { return cells.at(Block(each)) >= columns * columns; });

    const int side = kGap + columns * cellSide;
    sheet.Resize(side, side);
    sheet.Fill(Colors::kWhite.WithAlpha(0));
    for (TextCharacter& character : characters) {
        const Block from(character);
        const int x = kGap + cells.at(from) % columns * cellSide;
        const int y = kGap + cells.at(from) / columns * cellSide;
        for (int row = 0; row < from.height; ++row) {
            std::ranges::copy(
                character.texture->Pixels().subspan((from.y + row) * character.texture->Width() + from.x, from.width),
                sheet.EditPixels().begin() + (y + row) * side + x);
        }
        const auto toUv = [&](int u, int v) {
            return Vector2{static_cast<float>(u), static_cast<float>(v)} / sheet.Size();
        };
        character.uv = {toUv(x, y), toUv(from.width, from.height)};
    }
}

} // namespace

Surface TextRenderer::GetSurface(const Matrix& viewer)
{
    const Vector2 pixels = PixelsPerUnit(viewer) * m_style.size;
    const float wanted =
        Clamp(RasterCache::NextStep(std::max(pixels.x, pixels.y)), kSmallestPixelSize, kLargestPixelSize);
    // One step too large may stay, so that a label that sways about a step's edge is not drawn again and again.
    if (!std::exchange(m_built, true) || wanted > m_pixelSize || wanted < m_pixelSize / 1.5f)
        Build(wanted);
    if (m_geometry.positions.empty())
        return {};
    return {&m_geometry, GetTransform()->LocalToWorld(), m_sheet};
}

void TextRenderer::Build(float pixelSize)
{
    m_pixelSize = pixelSize;
    m_geometry.Clear();
    if (m_text.empty() || m_style.size <= 0)
        return;

    const float pixelsPerUnit = pixelSize / m_style.size;
    TextLayout layout = ShapedText(m_text, m_style).LayOut({m_box / -2, m_box}, pixelsPerUnit);
    std::vector<TextCharacter> characters = std::move(layout.outlines);
    characters.insert(characters.end(), layout.characters.begin(), layout.characters.end());
    for (TextCharacter& character : characters)
        if (character.sprite)
            character.texture = character.sprite->TextureAt(character.quad.size * pixelsPerUnit);
    std::erase_if(characters, [](const TextCharacter& each) { return !each.IsVisible() || !each.texture; });
    if (!m_sheet)
        m_sheet = CreateAsset<Texture>();
    GatherPictures(characters, *m_sheet);

    for (const TextCharacter& character : characters) {
        const auto [a, b, c, d] = character.Corners(Colors::kWhite);
        m_geometry.AddQuad({a.position, b.position, c.position, d.position}, a.color, character.uv);
    }
}

void TextRenderer::OnDestroy()
{
    if (m_sheet)
        m_sheet->Destroy();
    Renderer::OnDestroy();
}

} // namespace engine
