/*
 * Turns words into placed glyphs with HarfBuzz, and glyphs into atlas pictures with FreeType. Both
 * open the same font file, so a glyph id from Shape can go into a Cut, which PictureOf draws as
 * the letter and RimOf as the rim and shadow around it. Results are kept by word or by a packed
 * key. All calls share one FT_Face, one buffer and the last drawn letter without a lock, so one
 * typeface must not serve two threads at once.
 */
#include "engine/text/Typeface.h"

#include "engine/base/Error.h"
#include "engine/base/Finally.h"
#include "engine/base/Rounding.h"
#include "engine/core/Engine.h"

#include <freetype/freetype.h>
#include <freetype/ftstroke.h>
#include <hb.h>

#include <map>

namespace engine {

namespace {

// Timers and counters bring new words for ever.
constexpr size_t kMostWordsKept = 8192;

// Carets, links and numeric texts count on a glyph for each letter.
constexpr hb_feature_t kNoLigatures[] = {
    {HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END},
    {HB_TAG('c', 'l', 'i', 'g'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END},
};

// FreeType's lengths.
constexpr int kStepsPerPixel = 64;
constexpr float kRimStepsPerPixel = 4;
constexpr float kUsualCapHeight = 0.7f;

// A map, because Open hands out references, and map nodes stay in place when more fonts are added.
struct OpenTypefaces {
    std::map<std::string, Typeface> byPath;
};

template<class Integer>
Vector2 ToVector(Integer x, Integer y)
{
    return {static_cast<float>(x), static_cast<float>(y)};
}

// A glyph's pixels, placed from the pen with y upwards.
struct Coverage {
    // Outside the bitmap this gives 0, so RimAround may ask for neighbours beyond the edge. With a
    // top of 10 and a height of 12, y runs from 9, which is row 0, down to -2, which is row 11.
    uint8_t At(int x, int y) const
    {
        const bool inside = x >= left && x < left + width && y < top && y >= top - height;
        return inside ? rows[(top - 1 - y) * width + x - left] : 0;
    }

    int left = 0;
    int top = 0;
    int width = 0;
    int height = 0;
    // From the top.
    std::vector<uint8_t> rows;
};

void Widen(FT_Glyph& shape, float pixels)
{
    FT_Stroker stroker = nullptr;
    if (FT_Stroker_New(shape->library, &stroker))
        return;
    FT_Stroker_Set(stroker, RoundHalfUp(pixels * kStepsPerPixel), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND,
                   0);
    // Keeps the outer border only, frees the old glyph and puts the new one into `shape`, hence
    // the reference.
    FT_Glyph_StrokeBorder(&shape, stroker, false, true);
    FT_Stroker_Done(stroker);
}

// The shift takes the lowest 4 bits, the pixel size the next 12 and the glyph the rest. A size of
// 4096 or more would run into the glyph's bits.
uint64_t KeyOf(Typeface::Cut cut)
{
    return (uint64_t{cut.glyph} << 12 | cut.pixelSize) << 4 | cut.shift;
}

Coverage Draw(FT_Face face, Typeface::Cut cut, float widening = 0)
{
    FT_Glyph shape = nullptr;
    // Captured by reference, because Widen and FT_Glyph_To_Bitmap replace the glyph, and the last
    // one is to be freed.
    const Finally release([&] { FT_Done_Glyph(shape); });
    if (FT_Set_Pixel_Sizes(face, 0, cut.pixelSize) ||
        FT_Load_Glyph(face, cut.glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) || FT_Get_Glyph(face->glyph, &shape))
        return {};
    if (widening > 0)
        Widen(shape, widening);
    // A shift of 2 becomes 2 * 64 / 4 = 32 steps, half a pixel.
    FT_Vector shift{cut.shift * kStepsPerPixel / cut.kShiftsPerPixel, 0};
    if (FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, &shift, true))
        return {};

    const auto& [root, left, top, bitmap] = *reinterpret_cast<FT_BitmapGlyph>(shape);
    Coverage coverage{left, top, static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows)};
    // The bitmap's pitch may exceed its width, but At counts on rows without gaps.
    coverage.rows.resize(bitmap.width * bitmap.rows);
    for (int row = 0; row < coverage.height; ++row)
        std::copy_n(bitmap.buffer + row * bitmap.pitch, coverage.width, &coverage.rows[row * coverage.width]);
    return coverage;
}

// Rim and shadow are one picture, and hollow, so that a fading text shows neither through the other nor through the
// letter. The rim still reaches a pixel under the letter, or the background would show in the seam.
Coverage RimAround(const Coverage& letter, const Coverage& widened, int drop)
{
    // The shadow is the widened glyph moved down by `drop`, so the picture grows at the bottom:
    // top 10, height 12 and drop 3 give the rows from 9 to -5.
    Coverage rim{widened.left, widened.top, widened.width, widened.height + drop};
    rim.rows.reserve(rim.width * rim.height);
    const auto isFull = [&](int x, int y) { return letter.At(x, y) == 0xFF; };
    for (int y = rim.top - 1; y >= rim.top - rim.height; --y) {
        for (int x = rim.left; x < rim.left + rim.width; ++x) {
            // Only a full pixel with four full neighbours is left out. Along a solid stem 4 pixels
            // wide, the two middle columns become hollow and the outer ones keep the rim beneath
            // them.
            const bool hidden =
                isFull(x, y) && isFull(x - 1, y) && isFull(x + 1, y) && isFull(x, y - 1) && isFull(x, y + 1);
            rim.rows.push_back(hidden ? 0 : std::max(widened.At(x, y), widened.At(x, y + drop)));
        }
    }
    return rim;
}

Typeface::Picture AddToAtlas(const Coverage& coverage)
{
    return {Service<GlyphAtlas>().Add(coverage.rows.data(), coverage.width, coverage.height),
            {ToVector(coverage.left, coverage.top - coverage.height), ToVector(coverage.width, coverage.height)}};
}

} // namespace

struct Typeface::Handles {
    // Also runs when the constructor of Typeface throws, when `shaper` is still null, which
    // HarfBuzz ignores.
    ~Handles()
    {
        hb_buffer_destroy(buffer);
        hb_font_destroy(shaper);
        FT_Done_FreeType(library);
    }

    const Coverage& LetterOf(Cut cut)
    {
        if (letterKey != KeyOf(cut)) {
            letter = Draw(face, cut);
            letterKey = KeyOf(cut);
        }
        return letter;
    }

    FT_Library library = nullptr;
    // Ends with the library.
    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;
    hb_buffer_t* buffer = hb_buffer_create();

    // The last letter that was drawn, whose rim usually follows.
    uint64_t letterKey = 0;
    Coverage letter;
};

Typeface& Typeface::Open(const std::string& path)
{
    return Service<OpenTypefaces>().byPath.try_emplace(path, path).first->second;
}

Typeface::Typeface(const std::string& path)
    : m_handles(std::make_unique<Handles>())
{
    FT_Face& face = m_handles->face;
    if (FT_Init_FreeType(&m_handles->library) || FT_New_Face(m_handles->library, path.c_str(), 0, &face) ||
        !FT_IS_SCALABLE(face))
        throw FormatError("Cannot read the font '" + path + "'");
    m_unitsPerSize = face->units_per_EM;
    const bool hasCapitals = FT_Get_Char_Index(face, 'H') && !FT_Load_Char(face, 'H', FT_LOAD_NO_SCALE);
    m_capHeight = hasCapitals ? face->glyph->metrics.horiBearingY / m_unitsPerSize : kUsualCapHeight;
    m_lineHeight = static_cast<float>(face->ascender - face->descender) / m_unitsPerSize;

    // HarfBuzz counts references: the font holds the face and the face holds the file, so the
    // destroy calls below give up only this function's share.
    hb_blob_t* file = hb_blob_create_from_file(path.c_str());
    hb_face_t* tables = hb_face_create(file, 0);
    m_handles->shaper = hb_font_create(tables);
    hb_face_destroy(tables);
    hb_blob_destroy(file);
}

Typeface::~Typeface() = default;

bool Typeface::Has(char32_t character) const
{
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(m_handles->shaper, character, &glyph);
}

std::optional<Typeface::Glyph> Typeface::GlyphNamed(std::string_view name) const
{
    const FT_Face face = m_handles->face;
    const uint32_t id = FT_Get_Name_Index(face, std::string(name).c_str());
    if (id == 0 || FT_Load_Glyph(face, id, FT_LOAD_NO_SCALE))
        return std::nullopt;
    // The middle lies at horiBearingY - height / 2, and the offset is its negative. A bearing of
    // 1500 and a height of 1000 give -1000 units, or -0.5 at 2000 units to the em.
    const FT_Glyph_Metrics& metrics = face->glyph->metrics;
    return Glyph{id, 0, metrics.horiAdvance / m_unitsPerSize,
                 ToVector(0L, metrics.height / 2 - metrics.horiBearingY) / m_unitsPerSize};
}

const std::vector<Typeface::Glyph>& Typeface::Shape(const std::u32string& word)
{
    if (const auto known = m_words.find(word); known != m_words.end())
        return known->second;
    if (m_words.size() == kMostWordsKept)
        m_words.clear();
    return m_words[word] = ShapeAnew(word);
}

std::vector<Typeface::Glyph> Typeface::ShapeAnew(const std::u32string& word) const
{
    hb_buffer_t* buffer = m_handles->buffer;
    hb_buffer_clear_contents(buffer);
    hb_buffer_set_content_type(buffer, HB_BUFFER_CONTENT_TYPE_UNICODE);
    for (uint32_t index = 0; index < word.size(); ++index)
        hb_buffer_add(buffer, word[index], index);
    // Left to itself the shaper would take the language of the machine.
    hb_buffer_set_language(buffer, hb_language_from_string("und", -1));
    // Fills in only what is unset, so the language must be set before. Script and direction went
    // with the clearing above and are guessed anew for each word.
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(m_handles->shaper, buffer, kNoLigatures, std::size(kNoLigatures));

    const hb_glyph_info_t* shaped = hb_buffer_get_glyph_infos(buffer, nullptr);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, nullptr);
    std::vector<Glyph> glyphs(hb_buffer_get_length(buffer));
    for (size_t i = 0; i < glyphs.size(); ++i) {
        glyphs[i] = {shaped[i].codepoint, shaped[i].cluster, static_cast<float>(places[i].x_advance) / m_unitsPerSize,
                     ToVector(places[i].x_offset, places[i].y_offset) / m_unitsPerSize};
    }
    return glyphs;
}

const Typeface::Picture& Typeface::PictureOf(Cut cut)
{
    const auto [entry, isNew] = m_pictures.try_emplace(KeyOf(cut));
    if (isNew)
        entry->second = AddToAtlas(m_handles->LetterOf(cut));
    return entry->second;
}

const Typeface::Picture& Typeface::RimOf(Cut cut, Rim rim)
{
    // Key and drawn width both come from `steps`, so the picture does not depend on which width
    // asked first: 1.3 gives 5 steps and is drawn as 1.25. Steps and drop have 12 bits each in the
    // key, so both must lie between 0 and 4095.
    const int steps = RoundHalfUp(rim.width * kRimStepsPerPixel);
    const auto [entry, isNew] = m_rims.try_emplace((KeyOf(cut) << 12 | steps) << 12 | rim.drop);
    if (isNew) {
        const Coverage widened = Draw(m_handles->face, cut, steps / kRimStepsPerPixel);
        entry->second = AddToAtlas(RimAround(m_handles->LetterOf(cut), widened, rim.drop));
    }
    return entry->second;
}

} // namespace engine
