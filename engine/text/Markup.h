#pragma once

#include "engine/math/Color.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The tags of a text:
//
//     <color=#RRGGBBAA> <color=#ff0> <color=red> <#B90909>   up to </color>
//     <size=150%> <size=40>                                  up to </size>
//     <link=id>                                              up to </link>
//     <sprite=0> <sprite name=coin color=#FFFFFF>            a picture in the line (InlineSprites.h)
//     <br> <lt>                                              a line break; the character "<"
//
// Values may stand in double quotes. Tags nest, and one that is left open holds to the end. Anything else is text.
namespace engine {

// Stands for a sprite among characters.
inline constexpr char32_t kSpriteCharacter = 0xFFFC;

struct MarkedCharacter {
    char32_t codePoint = 0;
    // The first byte of the character, or of the tag that stands for it.
    int sourceIndex = 0;
    float size = 0;
    // None: that of the whole text.
    std::optional<Color> color;
    // Places in the lists of the marked text, or -1.
    int link = -1;
    int sprite = -1;
};

struct MarkedText {
    // "\r\n" is one line break. Tags are read only on request.
    static MarkedText Read(std::string_view source, float size, bool readTags = true);

    std::vector<MarkedCharacter> characters;
    std::vector<std::string> linkIds;
    std::vector<std::string> spriteKeys;
};

// What the reader sees, with kSpriteCharacter for each sprite.
std::string WithoutMarkup(std::string_view source);

// For names and chat lines of other players: the result shows exactly this text and changes nothing around it.
std::string EscapeMarkup(std::string_view text);

} // namespace engine
