#pragma once

#include "engine/text/Font.h"
#include "engine/text/InlineSprites.h"

#include <boost/describe/enum.hpp>

namespace engine {

BOOST_DEFINE_ENUM_CLASS(TextAlignment, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)
// What a text does that is too large for its box. Ellipsis always keeps the first line.
BOOST_DEFINE_ENUM_CLASS(TextOverflow, Spill, Ellipsis, Shrink)

// A rim around the letters. It takes no room: it may reach over the edge of the box.
struct TextOutline {
    // Clear for none.
    Color color;
    // A fraction of the size at which the text shows, but not less than that many units.
    float width = 0;
    float leastWidth = 0;
    // The rim is repeated lower by this fraction of the size, as a shadow.
    float drop = 0;

    bool operator==(const TextOutline&) const = default;
};

BOOST_DESCRIBE_STRUCT(TextOutline, (), (color, width, leastWidth, drop))

// All that decides the shapes and places of a text's characters. Lengths are in the units of its box.
struct TextStyle {
    // Empty for the default ones.
    Ref<Font> font;
    Ref<InlineSprites> sprites;
    float size = 36;
    TextAlignment alignment = TextAlignment::Center;
    bool wrap = true;
    TextOverflow overflow = TextOverflow::Spill;
    // The fraction of its size at which a text stops shrinking.
    float smallestScale = 0.4f;
    // A multiple of the font's own line height.
    float lineSpacing = 1;
    // Off: tags show as they are written.
    bool markup = true;
    TextOutline outline;

    bool operator==(const TextStyle&) const = default;
};

BOOST_DESCRIBE_STRUCT(TextStyle, (),
                      (font, sprites, size, alignment, wrap, overflow, smallestScale, lineSpacing, markup, outline))

} // namespace engine
