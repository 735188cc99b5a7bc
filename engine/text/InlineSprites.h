#pragma once

#include "engine/render/Sprite.h"
#include "engine/text/Font.h"

#include <string_view>
#include <vector>

namespace engine {

// What sprite tags put into a text: a sprite of this list, or else any sprite of that name, or else that icon.
class InlineSprites : public Asset {
public:
    // The asset "InlineSprites", or an empty one. It serves every text whose style names no sprites.
    static Ref<InlineSprites> Default();

    // By its place in the list if the key is a number, else by its name.
    Ref<Sprite> Find(std::string_view key) const;

    std::vector<Ref<Sprite>> sprites;
    // Its glyphs are found by their names, and are coloured and outlined like the letters beside them.
    Ref<Font> icons;

private:
    BOOST_DESCRIBE_CLASS(InlineSprites, (Asset), (sprites, icons), (), ())
};

} // namespace engine
