#pragma once

#include "engine/math/Rect.h"
#include "engine/render/Texture.h"

namespace engine {

// The pictures of all glyphs drawn so far, white with their coverage as alpha. A full page is followed by a new one and
// no glyph ever moves, so texture coordinates may be kept.
class GlyphAtlas {
public:
    // Small, because every new glyph sends its whole page to the graphics card again.
    static constexpr int kPageSide = 512;

    struct Place {
        Ref<Texture> page;
        Rect uv;
    };

    // The size in whole pixels at which to draw glyphs that are wanted at this one. Large sizes share pictures, which
    // bounds the memory however a window is resized.
    static int PixelSizeFor(float wanted);

    // The rows run from the top. None for a picture that is empty or larger than a page.
    Place Add(const uint8_t* coverage, int width, int height);

private:
    void MakeRoom(int width, int height);

    Ref<Texture> m_page;
    // Glyphs stand side by side on shelves, from the bottom left.
    int m_x = 0;
    int m_shelfBottom = 0;
    int m_shelfTop = 0;
};

} // namespace engine
