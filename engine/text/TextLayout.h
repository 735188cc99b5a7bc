#pragma once

#include "engine/ui/VertexList.h"

#include <optional>
#include <string>
#include <vector>

namespace engine {

// A character as it is rendered. Spaces and line breaks count; tags take no place.
struct TextCharacter {
    bool IsVisible() const { return quad.size.x > 0 && quad.size.y > 0; }
    // Bottom left, top left, top right, bottom right, in a text of that colour, whose alpha also fades the colours of
    // tags. The fourth part of `uv` is the texture's pixels for each unit; `uv2` runs from 0 to 1 across the quad.
    std::array<Vertex, 4> Corners(Color textColor) const;

    char32_t codePoint = 0;
    // Its first byte in the source text.
    int sourceIndex = 0;
    int line = 0;
    // The room that it takes: its advance by the height of its line.
    Rect cell;
    // What is drawn, and from where. A glyph keeps its place in its texture for the whole run.
    Rect quad;
    Ref<Texture> texture;
    Rect uv;
    // In place of the texture, for a picture in the line.
    Ref<Sprite> sprite;
    float pixelsPerUnit = 0;
    // From a tag.
    std::optional<Color> color;
    // A place among the link ids, or -1.
    int link = -1;
};

// A text in its box, in the local space of that box.
struct TextLayout {
    std::optional<std::string> LinkAt(Vector2 point) const;

    std::vector<TextCharacter> characters;
    // For an outlined text, the rim and shadow of each character. All are drawn before the first character.
    std::vector<TextCharacter> outlines;
    std::vector<std::string> linkIds;
    int lineCount = 0;
    // Of the lines that show.
    Vector2 size;
    // Below 1 when it was shrunk to fit.
    float scale = 1;
    // What shows is larger than the box, or a word had to be split.
    bool overflows = false;
    // An ellipsis stands for a part of it.
    bool isCut = false;
};

} // namespace engine
