#include "engine/text/TextLayout.h"

namespace engine {

std::array<Vertex, 4> TextCharacter::Corners(Color textColor) const
{
    const Color shown = color ? color->WithAlpha(color->a * textColor.a) : textColor;
    const auto corner = [&](Vector2 place) {
        const Vector2 texel = uv.PointAt(place);
        return Vertex{WithZ(quad.PointAt(place)), shown, {texel.x, texel.y, 0, pixelsPerUnit}, {place.x, place.y}};
    };
    return {corner({0, 0}), corner({0, 1}), corner({1, 1}), corner({1, 0})};
}

std::optional<std::string> TextLayout::LinkAt(Vector2 point) const
{
    for (const TextCharacter& character : characters) {
        if (character.link >= 0 && character.cell.Contains(point))
            return linkIds[character.link];
    }
    return std::nullopt;
}

} // namespace engine
