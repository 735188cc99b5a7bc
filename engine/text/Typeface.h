#pragma once

#include "engine/text/GlyphAtlas.h"

#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

namespace engine {

// An opened font file, with what has been shaped and drawn from it. Lengths are fractions of the font size.
class Typeface {
public:
    struct Glyph {
        uint32_t id;
        // The place in the word of the first character that it shows.
        uint32_t character;
        float advance;
        Vector2 offset;
    };

    struct Picture {
        GlyphAtlas::Place place;
        // In pixels from the pen.
        Rect area;
    };

    // A glyph as it is drawn.
    struct Cut {
        static constexpr int kShiftsPerPixel = 4;

        uint32_t glyph;
        int pixelSize;
        // To the right, by less than a pixel.
        int shift = 0;
    };

    // In pixels.
    struct Rim {
        float width = 0;
        int drop = 0;
    };

    // Lasts as long as the engine. Throws for a file that is no font.
    static Typeface& Open(const std::string& path);

    explicit Typeface(const std::string& path);
    ~Typeface();

    float CapHeight() const { return m_capHeight; }
    float LineHeight() const { return m_lineHeight; }
    bool Has(char32_t) const;
    // Moved so that its middle is at the height of 0.
    std::optional<Glyph> GlyphNamed(std::string_view) const;

    // From left to right. Good until the next call.
    const std::vector<Glyph>& Shape(const std::u32string& word);
    const Picture& PictureOf(Cut);
    // What lies around the glyph and under its edge.
    const Picture& RimOf(Cut, Rim);

private:
    struct Handles;

    std::vector<Glyph> ShapeAnew(const std::u32string& word) const;

    std::unique_ptr<Handles> m_handles;
    float m_unitsPerSize = 1;
    float m_capHeight = 0;
    float m_lineHeight = 0;
    std::unordered_map<std::u32string, std::vector<Glyph>> m_words;
    std::unordered_map<uint64_t, Picture> m_pictures;
    std::unordered_map<uint64_t, Picture> m_rims;
};

} // namespace engine
