#pragma once

#include "engine/text/Font.h"
#include "engine/text/InlineSprites.h"

#include <boost/describe/enum.hpp>

namespace engine {

BOOST_DEFINE_ENUM_CLASS(TextAlignment, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)
// What a text does that is too large for its box. Ellipsis always keeps the first line.
BOOST_DEFINE_ENUM_CLASS(TextOverflow, Spill, Ellipsis, Shrink)

// All that decides where the characters of a text stand. Lengths are in the units of its box.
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

    bool operator==(const TextStyle&) const = default;
};

BOOST_DESCRIBE_STRUCT(TextStyle, (),
                      (font, sprites, size, alignment, wrap, overflow, smallestScale, lineSpacing, markup))

} // namespace engine
