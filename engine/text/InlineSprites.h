#pragma once

#include "engine/render/Sprite.h"

#include <string_view>
#include <vector>

namespace engine {

// The pictures that sprite tags put into a text.
class InlineSprites : public Asset {
public:
    // The resource "Text/InlineSprites", if there is one. It serves every text whose style names no sprites.
    static Ref<InlineSprites> Default();

    // By its place in the list if the key is a number, else by its name.
    Ref<Sprite> Find(std::string_view key) const;

    std::vector<Ref<Sprite>> sprites;

private:
    BOOST_DESCRIBE_CLASS(InlineSprites, (Asset), (sprites), (), ())
};

} // namespace engine
