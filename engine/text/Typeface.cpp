#include "engine/text/Typeface.h"

#include "engine/base/Error.h"
#include "engine/core/Engine.h"

#include <freetype/freetype.h>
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

struct OpenTypefaces {
    std::map<std::string, Typeface> byPath;
};

template<class Integer>
Vector2 ToVector(Integer x, Integer y)
{
    return {static_cast<float>(x), static_cast<float>(y)};
}

} // namespace

struct Typeface::Handles {
    ~Handles()
    {
        hb_buffer_destroy(buffer);
        hb_font_destroy(shaper);
        FT_Done_FreeType(library);
    }

    FT_Library library = nullptr;
    // Ends with the library.
    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;
    hb_buffer_t* buffer = hb_buffer_create();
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
    m_ascent = face->ascender / m_unitsPerSize;
    m_lineHeight = static_cast<float>(face->ascender - face->descender) / m_unitsPerSize;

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

const Typeface::Picture& Typeface::PictureOf(uint32_t glyph, int pixelSize)
{
    const auto [entry, isNew] = m_pictures.try_emplace(uint64_t{glyph} << 16 | pixelSize);
    if (isNew)
        entry->second = Draw(glyph, pixelSize);
    return entry->second;
}

Typeface::Picture Typeface::Draw(uint32_t glyph, int pixelSize) const
{
    const FT_Face face = m_handles->face;
    if (FT_Set_Pixel_Sizes(face, 0, pixelSize) ||
        FT_Load_Glyph(face, glyph, FT_LOAD_RENDER | FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP))
        return {};
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    const int width = static_cast<int>(bitmap.width);
    const int height = static_cast<int>(bitmap.rows);
    return {Service<GlyphAtlas>().Add(bitmap.buffer, width, height, bitmap.pitch),
            {ToVector(face->glyph->bitmap_left, face->glyph->bitmap_top - height), ToVector(width, height)}};
}

} // namespace engine
