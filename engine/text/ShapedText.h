#pragma once

#include "engine/text/Markup.h"
#include "engine/text/TextLayout.h"
#include "engine/text/TextStyle.h"

#include <limits>
#include <span>

namespace engine {

// A text as one long row of glyphs: the part of the work that does not depend on the box.
class ShapedText {
public:
    static constexpr float kAnyWidth = std::numeric_limits<float>::infinity();

    ShapedText(std::string_view source, const TextStyle&);

    // At its full size, wrapped at that width if the style wraps.
    Vector2 Measure(float width = kAnyWidth) const;
    // The glyphs are sharpest where a unit of the box covers that many pixels.
    TextLayout LayOut(const Rect& box, float pixelsPerUnit) const;

private:
    struct Glyph {
        MarkedCharacter character;
        // Null for what is not drawn from a font.
        Typeface* typeface = nullptr;
        uint32_t id = 0;
        Ref<Sprite> sprite;
        float advance = 0;
        Vector2 offset;
    };

    struct Line {
        std::span<const Glyph> glyphs;
        // Without the white space at its end.
        float width = 0;
        // The largest size in it.
        float size = 0;
        bool splitsWord = false;
    };

    using Lines = std::vector<Line>;

    struct PixelGrid {
        Vector2 Nearest(Vector2 point) const;

        Vector2 origin;
        float pixelsPerUnit;
    };

    Typeface& TypefaceFor(char32_t) const;
    size_t WordLength(std::span<const MarkedCharacter>) const;
    void AddWord(std::span<const MarkedCharacter>, std::vector<Glyph>&) const;
    void AddSprite(MarkedCharacter, std::string_view key);
    bool AddIcon(MarkedCharacter, const Font& icons, std::string_view name);

    Lines BreakLines(float width) const;
    Line LineFrom(size_t first, float width) const;
    Line WrappedLine(size_t first, size_t firstOutside) const;
    static Line LineOf(std::span<const Glyph>);
    bool MayBreakBefore(size_t glyph) const;
    float HeightOf(const Line&) const;
    Vector2 SizeOf(std::span<const Line>) const;
    bool Exceeds(float length, float room) const;

    bool Fits(const Lines&, float scale, Vector2 room) const;
    float ScaleToFit(Vector2 room) const;
    // The lines that were cut then have their glyphs in `cutLines`.
    void CutToFit(Lines&, Vector2 room, std::vector<std::vector<Glyph>>& cutLines) const;
    std::vector<Glyph> WithEllipsis(const Line&, float width) const;

    void Place(const Line&, Vector2 topLeft, const PixelGrid&, TextLayout&) const;
    // These two find the pen in the character's empty quad. The outline may be null.
    void ShowSprite(const Glyph&, float scale, const PixelGrid&, TextCharacter&) const;
    void ShowGlyph(const Glyph&, float scale, const PixelGrid&, TextCharacter&, TextCharacter* outline) const;

    TextStyle m_style;
    Ref<Font> m_font;
    // The font's own, which gives the lines their measures.
    Typeface* m_typeface;
    std::vector<Glyph> m_glyphs;
    std::vector<std::string> m_linkIds;
    // After each glyph. Made when the first line is too long, which most texts never are.
    mutable std::vector<char> m_breaks;
};

} // namespace engine
