#include "engine/text/ShapedText.h"

#include "engine/base/Rounding.h"
#include "engine/base/Strings.h"
#include "engine/render/StandIn.h"
#include "engine/text/Typeface.h"

#include <linebreak.h>

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr char32_t kEllipsis = U'…';
constexpr char32_t kMissingSprite = U'●';
constexpr int kSpacesPerTab = 4;
constexpr int kShrinkSteps = 7;
// In pixels. Small letters would be spaced unevenly if each began on a whole pixel.
constexpr int kLargestShiftedSize = 24;

// Fractions of the font size.
constexpr float kSpriteHeight = 1.15f;
constexpr float kSpriteMargin = 0.05f;
constexpr float kWidestOutline = 0.25f;

bool IsControl(char32_t character)
{
    return character < ' ' || (character >= 0x7F && character < 0xA0);
}

bool IsSpace(char32_t character)
{
    return character <= ' ' || (character > '~' && IsWhiteSpace(character));
}

// How much of the spare room lies to the left of the text and above it.
Vector2 ShareOfSpareRoom(TextAlignment alignment)
{
    const int index = static_cast<int>(alignment);
    return Vector2{static_cast<float>(index % 3), static_cast<float>(index / 3)} / 2;
}

// The line breaker ends the program on the letters of flags, and takes U+FFFF for the end of the text.
utf32_t ForLineBreaker(char32_t character)
{
    const bool isFlagLetter = character >= 0x1F1E6 && character <= 0x1F1FF;
    return isFlagLetter || character == 0xFFFF ? 'A' : character;
}

Typeface::Rim RimFor(const TextOutline& outline, float size, int pixelSize)
{
    const auto inPixels = [&](float fraction) {
        return fraction > 0 ? std::min(fraction, kWidestOutline) * static_cast<float>(pixelSize) : 0;
    };
    return {inPixels(std::max(outline.width, outline.leastWidth / size)), RoundHalfUp(inPixels(outline.drop))};
}

} // namespace

Vector2 ShapedText::PixelGrid::Nearest(Vector2 point) const
{
    const Vector2 pixels = (point - origin) * pixelsPerUnit;
    return origin + Vector2{std::floor(pixels.x + 0.5f), std::floor(pixels.y + 0.5f)} / pixelsPerUnit;
}

ShapedText::ShapedText(std::string_view source, const TextStyle& style)
    : m_style(style)
    , m_font(style.font ? style.font : Font::Default())
    , m_typeface(&m_font->OwnTypeface())
{
    MarkedText text = MarkedText::Read(source, style.size, style.markup);
    m_linkIds = std::move(text.linkIds);
    m_glyphs.reserve(text.characters.size());

    for (std::span<const MarkedCharacter> rest = text.characters; !rest.empty();) {
        const size_t length = WordLength(rest);
        if (rest.front().sprite >= 0)
            AddSprite(rest.front(), text.spriteKeys[rest.front().sprite]);
        else
            AddWord(rest.first(length), m_glyphs);
        rest = rest.subspan(length);
    }
}

// A text may outlive its font.
Typeface& ShapedText::TypefaceFor(char32_t character) const
{
    return m_font && !IsControl(character) ? m_font->TypefaceFor(character) : *m_typeface;
}

// Words are shaped one by one because they come again and again, where whole texts do not.
size_t ShapedText::WordLength(std::span<const MarkedCharacter> characters) const
{
    const auto standsAlone = [](const MarkedCharacter& character) {
        return character.sprite >= 0 || character.codePoint == ' ' || IsControl(character.codePoint);
    };
    if (standsAlone(characters.front()))
        return 1;
    const Typeface* typeface = &TypefaceFor(characters.front().codePoint);
    const auto end = std::find_if(characters.begin() + 1, characters.end(), [&](const MarkedCharacter& character) {
        return standsAlone(character) || &TypefaceFor(character.codePoint) != typeface;
    });
    return end - characters.begin();
}

void ShapedText::AddWord(std::span<const MarkedCharacter> characters, std::vector<Glyph>& glyphs) const
{
    const MarkedCharacter& first = characters.front();
    Typeface& typeface = TypefaceFor(first.codePoint);
    if (IsControl(first.codePoint)) {
        const float advance = first.codePoint == '\t' ? kSpacesPerTab * typeface.Shape(U" ").front().advance : 0;
        glyphs.push_back({.character = first, .advance = advance * first.size});
        return;
    }

    std::u32string word(characters.size(), 0);
    std::ranges::transform(characters, word.begin(), &MarkedCharacter::codePoint);
    const float spacing = m_font && &typeface == m_typeface ? m_font->letterSpacing : 0;
    for (Typeface::Glyph shaped : typeface.Shape(word)) {
        const MarkedCharacter& character = characters[shaped.character];
        // Half on either side, so that a centred text stays in the middle.
        shaped.offset.x += shaped.advance > 0 ? spacing / 2 : -spacing / 2;
        shaped.advance += shaped.advance > 0 ? spacing : 0;
        glyphs.push_back(
            {character, &typeface, shaped.id, {}, shaped.advance * character.size, shaped.offset * character.size});
    }
}

void ShapedText::AddSprite(MarkedCharacter character, std::string_view key)
{
    const Ref<InlineSprites> sprites = m_style.sprites ? m_style.sprites : InlineSprites::Default();
    const Ref<Sprite> sprite = sprites->Find(key);
    const Vector2 size = sprite ? sprite->Size() : Vector2{};
    if (size.y > 0) {
        const float width = character.size * (kSpriteHeight * size.x / size.y + 2 * kSpriteMargin);
        m_glyphs.push_back({.character = character, .sprite = sprite, .advance = width});
        return;
    }
    if (sprites->icons && AddIcon(character, *sprites->icons, key))
        return;
    NoteStandIn("inline sprite", key);
    character.codePoint = kMissingSprite;
    character.color.reset();
    AddWord({&character, 1}, m_glyphs);
    m_glyphs.back().character.codePoint = kSpriteCharacter;
}

bool ShapedText::AddIcon(MarkedCharacter character, const Font& icons, std::string_view name)
{
    Typeface& typeface = icons.OwnTypeface();
    const std::optional<Typeface::Glyph> icon = typeface.GlyphNamed(name);
    if (!icon)
        return false;
    // White leaves a sprite as it is, and so it does an icon.
    if (character.color == Colors::kWhite)
        character.color.reset();
    const Vector2 offset = icon->offset + Vector2{0, m_typeface->CapHeight() / 2};
    m_glyphs.push_back({character, &typeface, icon->id, {}, icon->advance * character.size, offset * character.size});
    return true;
}

Vector2 ShapedText::Measure(float width) const
{
    return SizeOf(BreakLines(width));
}

ShapedText::Lines ShapedText::BreakLines(float width) const
{
    Lines lines;
    for (size_t first = 0; first < m_glyphs.size(); first += lines.back().glyphs.size())
        lines.push_back(LineFrom(first, m_style.wrap ? width : kAnyWidth));
    if (!m_glyphs.empty() && m_glyphs.back().character.codePoint == '\n')
        lines.push_back({.size = m_glyphs.back().character.size});
    return lines;
}

ShapedText::Line ShapedText::LineFrom(size_t first, float width) const
{
    float pen = 0;
    for (size_t index = first; index < m_glyphs.size(); ++index) {
        const Glyph& glyph = m_glyphs[index];
        if (glyph.character.codePoint == '\n')
            return LineOf(std::span(m_glyphs).subspan(first, index + 1 - first));
        pen += glyph.advance;
        if (Exceeds(pen, width) && index > first && glyph.advance > 0 && !IsSpace(glyph.character.codePoint))
            return WrappedLine(first, index);
    }
    return LineOf(std::span(m_glyphs).subspan(first));
}

ShapedText::Line ShapedText::WrappedLine(size_t first, size_t firstOutside) const
{
    size_t end = firstOutside;
    while (end > first && !MayBreakBefore(end))
        --end;
    const bool splitsWord = end == first;
    Line line = LineOf(std::span(m_glyphs).subspan(first, (splitsWord ? firstOutside : end) - first));
    line.splitsWord = splitsWord;
    return line;
}

ShapedText::Line ShapedText::LineOf(std::span<const Glyph> glyphs)
{
    Line line{glyphs};
    float pen = 0;
    for (const Glyph& glyph : glyphs) {
        pen += glyph.advance;
        line.size = std::max(line.size, glyph.character.size);
        if (!IsSpace(glyph.character.codePoint))
            line.width = pen;
    }
    return line;
}

bool ShapedText::MayBreakBefore(size_t glyph) const
{
    if (m_breaks.empty()) {
        [[maybe_unused]] static const bool ready = (init_linebreak(), true);
        std::vector<utf32_t> characters;
        for (const Glyph& each : m_glyphs)
            characters.push_back(ForLineBreaker(each.character.codePoint));
        m_breaks.resize(characters.size());
        set_linebreaks_utf32(characters.data(), characters.size(), nullptr, m_breaks.data());
    }
    return m_breaks[glyph - 1] == LINEBREAK_ALLOWBREAK || m_breaks[glyph - 1] == LINEBREAK_MUSTBREAK;
}

float ShapedText::HeightOf(const Line& line) const
{
    const float ownHeight = m_font ? m_font->lineHeight : 0;
    return line.size * (ownHeight > 0 ? ownHeight : m_typeface->LineHeight());
}

Vector2 ShapedText::SizeOf(std::span<const Line> lines) const
{
    Vector2 size;
    for (const Line& line : lines) {
        size.x = std::max(size.x, line.width);
        size.y += HeightOf(line) * (&line == &lines.back() ? 1 : m_style.lineSpacing);
    }
    return size;
}

// A box that was given the measured size holds the text, whatever was lost to rounding on the way.
bool ShapedText::Exceeds(float length, float room) const
{
    return length > room + m_style.size / 1000;
}

TextLayout ShapedText::LayOut(const Rect& box, float pixelsPerUnit) const
{
    const float scale = m_style.overflow == TextOverflow::Shrink ? ScaleToFit(box.size) : 1;
    Lines lines = BreakLines(box.size.x / scale);
    std::vector<std::vector<Glyph>> cutLines;
    if (m_style.overflow == TextOverflow::Ellipsis)
        CutToFit(lines, box.size, cutLines);

    TextLayout layout{.linkIds = m_linkIds,
                      .size = SizeOf(lines) * scale,
                      .scale = scale,
                      .overflows = !Fits(lines, scale, box.size),
                      .isCut = !cutLines.empty()};
    layout.characters.reserve(m_glyphs.size());
    const Vector2 share = ShareOfSpareRoom(m_style.alignment);
    float top = box.Max().y - (box.size.y - layout.size.y) * share.y;
    for (const Line& line : lines) {
        const float left = box.min.x + (box.size.x - line.width * scale) * share.x;
        Place(line, {left, top}, {box.min, pixelsPerUnit}, layout);
        top -= HeightOf(line) * scale * m_style.lineSpacing;
    }
    return layout;
}

bool ShapedText::Fits(const Lines& lines, float scale, Vector2 room) const
{
    const Vector2 size = SizeOf(lines) * scale;
    return !Exceeds(size.x, room.x) && !Exceeds(size.y, room.y) && std::ranges::none_of(lines, &Line::splitsWord);
}

float ShapedText::ScaleToFit(Vector2 room) const
{
    const auto fits = [&](float scale) { return Fits(BreakLines(room.x / scale), scale, room); };
    if (fits(1))
        return 1;
    float small = Clamp(m_style.smallestScale, 0.01f, 1.f);
    float tooLarge = 1;
    for (int step = 0; step < kShrinkSteps; ++step) {
        const float middle = (small + tooLarge) / 2;
        (fits(middle) ? small : tooLarge) = middle;
    }
    return small;
}

void ShapedText::CutToFit(Lines& lines, Vector2 room, std::vector<std::vector<Glyph>>& cutLines) const
{
    size_t kept = std::min<size_t>(lines.size(), 1);
    for (float above = 0; kept < lines.size(); ++kept) {
        above += HeightOf(lines[kept - 1]) * m_style.lineSpacing;
        if (Exceeds(above + HeightOf(lines[kept]), room.y))
            break;
    }
    const bool losesText = kept < lines.size() && !lines[kept].glyphs.empty();
    lines.resize(kept);

    for (Line& line : lines) {
        if (line.glyphs.empty())
            continue;
        if (Exceeds(line.width, room.x) || (losesText && &line == &lines.back()))
            line = LineOf(cutLines.emplace_back(WithEllipsis(line, room.x)));
    }
}

std::vector<ShapedText::Glyph> ShapedText::WithEllipsis(const Line& line, float width) const
{
    const float dotsPerSize = TypefaceFor(kEllipsis).Shape({kEllipsis}).front().advance;
    size_t kept = 0;
    float pen = 0;
    for (size_t index = 0; index < line.glyphs.size(); ++index) {
        const Glyph& glyph = line.glyphs[index];
        pen += glyph.advance;
        if (Exceeds(pen + dotsPerSize * glyph.character.size, width))
            break;
        if (!IsSpace(glyph.character.codePoint))
            kept = index + 1;
    }

    std::vector<Glyph> glyphs(line.glyphs.begin(), line.glyphs.begin() + kept);
    MarkedCharacter dots = (glyphs.empty() ? line.glyphs.front() : glyphs.back()).character;
    dots.codePoint = kEllipsis;
    if (dots.sprite >= 0)
        dots.color.reset();
    AddWord({&dots, 1}, glyphs);
    return glyphs;
}

void ShapedText::Place(const Line& line, Vector2 topLeft, const PixelGrid& grid, TextLayout& layout) const
{
    const float height = HeightOf(line) * layout.scale;
    // Capitals stand in the middle of their line, whatever room the font keeps above and below.
    Vector2 pen{topLeft.x, topLeft.y - (height + line.size * layout.scale * m_typeface->CapHeight()) / 2};
    for (const Glyph& glyph : line.glyphs) {
        const MarkedCharacter& source = glyph.character;
        TextCharacter& character = layout.characters.emplace_back(TextCharacter{
            .codePoint = source.codePoint,
            .sourceIndex = source.sourceIndex,
            .line = layout.lineCount,
            .cell = {{pen.x, topLeft.y - height}, {glyph.advance * layout.scale, height}},
            .quad = {pen, {}},
            .color = source.color,
            .link = source.link,
        });
        TextCharacter* outline = m_style.outline.color.a > 0 ? &layout.outlines.emplace_back(character) : nullptr;
        if (glyph.sprite)
            ShowSprite(glyph, layout.scale, grid, character);
        else if (glyph.typeface && source.size > 0)
            ShowGlyph(glyph, layout.scale, grid, character, outline);
        pen.x += character.cell.size.x;
    }
    ++layout.lineCount;
}

void ShapedText::ShowSprite(const Glyph& glyph, float scale, const PixelGrid& grid, TextCharacter& character) const
{
    const Sprite& sprite = *glyph.sprite;
    const float size = glyph.character.size * scale;
    const float unitsPerPixel = size * kSpriteHeight / sprite.Size().y;
    const Vector2 origin =
        grid.Nearest(character.quad.min + Vector2{kSpriteMargin, (m_typeface->CapHeight() - kSpriteHeight) / 2} * size);
    const Vector4& padding = sprite.padding;
    character.quad = Rect::FromMinMax(origin + Vector2{padding.x, padding.y} * unitsPerPixel,
                                      origin + (sprite.Size() - Vector2{padding.z, padding.w}) * unitsPerPixel);
    character.sprite = glyph.sprite;
    character.uv = sprite.OuterUv();
    character.pixelsPerUnit = 1 / unitsPerPixel;
}

// A picture that meets the pixels of the screen one to one stays crisp with or without filtering.
void ShapedText::ShowGlyph(const Glyph& glyph, float scale, const PixelGrid& grid, TextCharacter& character,
                           TextCharacter* outline) const
{
    const float size = glyph.character.size * scale;
    const int pixelSize = GlyphAtlas::PixelSizeFor(size * grid.pixelsPerUnit);
    const Vector2 pen = character.quad.min + glyph.offset * scale;
    Vector2 origin = grid.Nearest(pen);
    Typeface::Cut cut{glyph.id, pixelSize};
    if (pixelSize <= kLargestShiftedSize) {
        origin.x -= origin.x > pen.x ? 1 / grid.pixelsPerUnit : 0;
        const int shift = RoundDown((pen.x - origin.x) * grid.pixelsPerUnit * cut.kShiftsPerPixel);
        cut.shift = Clamp(shift, 0, cut.kShiftsPerPixel - 1);
    }
    const Typeface::Picture& letter = glyph.typeface->PictureOf(cut);
    if (!letter.place.page)
        return;

    const bool oneToOne = std::abs(size * grid.pixelsPerUnit - static_cast<float>(pixelSize)) <= 0.5f;
    const float pixelsPerUnit = oneToOne ? grid.pixelsPerUnit : static_cast<float>(pixelSize) / size;
    const auto show = [&](const Typeface::Picture& picture, TextCharacter& shown) {
        shown.quad = {origin + picture.area.min / pixelsPerUnit, picture.area.size / pixelsPerUnit};
        shown.texture = picture.place.page;
        shown.uv = picture.place.uv;
        shown.pixelsPerUnit = pixelsPerUnit;
    };
    show(letter, character);
    if (!outline)
        return;

    show(glyph.typeface->RimOf(cut, RimFor(m_style.outline, size, pixelSize)), *outline);
    const Color color = m_style.outline.color;
    outline->color = color.WithAlpha(color.a * character.color.value_or(Colors::kWhite).a);
}

} // namespace engine
