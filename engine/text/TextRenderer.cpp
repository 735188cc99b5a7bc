#include "engine/text/TextRenderer.h"

#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/text/ShapedText.h"

#include <algorithm>
#include <cmath>

namespace engine {

REGISTER_CLASS(TextRenderer);

namespace {

// How large a glyph of the style's size is drawn, at whatever distance it is seen.
constexpr float kPixelSize = 64;
constexpr int kGap = 2;

// Whole pixels of a texture.
struct Block {
    explicit Block(const TextCharacter& character)
    {
        const Vector2 size = character.texture->Size();
        const Rect area = Rect{character.uv.min * size, character.uv.size * size}.Intersection({{}, size});
        x = RoundDown(area.min.x);
        y = RoundDown(area.min.y);
        width = RoundDown(area.size.x);
        height = RoundDown(area.size.y);
    }

    int x;
    int y;
    int width;
    int height;
};

// A surface has one texture, while characters come from pages of glyphs and from sprites. This copies their pictures
// onto the sheet and points them there.
void GatherPictures(std::vector<TextCharacter>& characters, Texture& sheet)
{
    int cell = 0;
    for (const TextCharacter& character : characters)
        cell = std::max({cell, Block(character).width + kGap, Block(character).height + kGap});
    const int columns = RoundUp(std::sqrt(characters.size()));
    const int side = kGap + columns * cell;
    sheet.Resize(side, side);
    sheet.Fill(Colors::kWhite.WithAlpha(0));

    for (int index = 0; TextCharacter & character : characters) {
        const Block from(character);
        const int x = kGap + index % columns * cell;
        const int y = kGap + index / columns * cell;
        for (int row = 0; row < from.height; ++row) {
            std::ranges::copy(
                character.texture->Pixels().subspan((from.y + row) * character.texture->Width() + from.x, from.width),
                sheet.EditPixels().begin() + (y + row) * side + x);
        }
        const auto toUv = [&](int u, int v) {
            return Vector2{static_cast<float>(u), static_cast<float>(v)} / sheet.Size();
        };
        character.uv = {toUv(x, y), toUv(from.width, from.height)};
        ++index;
    }
}

} // namespace

Surface TextRenderer::GetSurface(const Matrix&)
{
    if (!std::exchange(m_built, true))
        Build();
    if (m_geometry.positions.empty())
        return {};
    return {&m_geometry, GetTransform()->LocalToWorld(), m_sheet};
}

void TextRenderer::Build()
{
    m_geometry.Clear();
    if (m_text.empty() || m_style.size <= 0)
        return;

    std::vector<TextCharacter> characters =
        ShapedText(m_text, m_style).LayOut({m_box / -2, m_box}, kPixelSize / m_style.size).characters;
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
