/*
 * Checks SVG text, keeps it as layers with key colours, and paints it into textures. The
 * constructor looks through the text and reads the view box before it stores a layer. Rasterise
 * then recolours a copy of each layer's text, has librsvg paint them over one another on a Cairo
 * surface, and converts the result. Copies of the art share their layers, so colour changes are
 * kept beside the text and not written into it.
 */
#include "engine/render/VectorArt.h"

#include "engine/base/Error.h"
#include "engine/base/Finally.h"
#include "engine/base/Lists.h"
#include "engine/base/Strings.h"

#include <boost/container_hash/hash.hpp>
#include <librsvg/rsvg.h>

#include <algorithm>

namespace engine {

namespace {

constexpr std::string_view kElements[] = {
    "svg",  "g",    "defs",     "use",     "symbol", "title",   "desc",           "path",
    "rect", "line", "polyline", "polygon", "circle", "ellipse", "linearGradient", "radialGradient",
    "stop", "mask", "clipPath", "pattern"};
constexpr std::string_view kXmlDeclaration = "?xml";
constexpr size_t kHexColorLength = std::string_view("#RRGGBB").size();

// Gives the text that follows each occurrence.
template<class Visit>
void ForEachAfter(std::string_view text, std::string_view mark, Visit visit)
{
    // The search goes on one character after the last find, so the visitor also sees marks inside
    // the text it was given before.
    for (size_t at = text.find(mark); at != text.npos; at = text.find(mark, at + 1))
        visit(text.substr(at + mark.size()));
}

std::string_view AttributeValueAt(std::string_view text)
{
    // Handles both forms: ="#a" after href and #a) after url( give #a. If nothing but skipped
    // characters is left, the value is empty.
    text.remove_prefix(std::min(text.find_first_not_of("=\"' \t\r\n"), text.size()));
    return text.substr(0, text.find_first_of("\"')"));
}

void RefuseAllButShapes(std::string_view svg)
{
    ForEachAfter(svg, "<", [](std::string_view tag) {
        const std::string_view name = tag.substr(0, tag.find_first_of("/> \t\r\n"));
        // A closing tag has an empty name, as it is cut at the slash, and passes. This searches
        // text and does not parse it, so an unlisted element inside a comment is refused too.
        if (!name.empty() && !name.starts_with("!--") && name != kXmlDeclaration && IndexOf(kElements, name) < 0)
            throw FormatError("A picture cannot have the element <" + std::string(name) + ">");
    });
    for (const std::string_view mark : {"href", "url("}) {
        ForEachAfter(svg, mark, [](std::string_view rest) {
            if (const std::string_view target = AttributeValueAt(rest); !target.starts_with('#'))
                throw FormatError("A picture cannot refer to \"" + std::string(target) + "\" outside it");
        });
    }
}

Vector2 SizeOfViewBox(std::string_view svg)
{
    constexpr std::string_view kName = "viewBox";
    const size_t at = svg.find(kName);
    const std::string_view box = at == svg.npos ? "" : AttributeValueAt(svg.substr(at + kName.size()));
    const std::vector<std::string> numbers = Split(Replace(box, ",", " "), " ", EmptyParts::Drop);
    // "0 0 24 16" and "0,0,24,16" both give 24 x 16. Any other count of numbers gives zero, which
    // is refused below.
    const Vector2 size =
        numbers.size() == 4 ? Vector2{ParseNumber<float>(numbers[2]), ParseNumber<float>(numbers[3])} : Vector2{};
    // Written as a negation so that NaN fails as well.
    if (!(size.x > 0 && size.y > 0 && std::isfinite(size.x + size.y)))
        throw FormatError("A picture needs a viewBox with a width and a height");
    return size;
}

void Paint(cairo_t* canvas, const std::string& svg, Vector2 size)
{
    GError* error = nullptr;
    RsvgHandle* document = rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error);
    // Captured by reference, so it frees what the calls below have set by then, also when this
    // throws. The exception has its own copy of the message.
    const Finally release([&] {
        g_clear_object(&document);
        g_clear_error(&error);
    });
    const RsvgRectangle viewport{0, 0, size.x, size.y};
    if (!document || !rsvg_handle_render_document(document, canvas, &viewport, &error))
        throw FormatError(error ? Trim(error->message) : "It is no SVG");
}

// Cairo's pixel is one number, with the alpha on top and multiplied into the colours.
Pixel FromCairo(uint32_t argb)
{
    const uint32_t alpha = argb >> 24;
    const auto part = [&](int shift) {
        const uint32_t value = argb >> shift & 0xFF;
        // Divides the alpha out again, rounded: 64 at alpha 128 gives (64 * 255 + 64) / 128 = 128.
        // Alpha 0 must not reach the division.
        return static_cast<uint8_t>(alpha == 0 || alpha == 0xFF ? value : (value * 0xFF + alpha / 2) / alpha);
    };
    return {part(16), part(8), part(0), static_cast<uint8_t>(alpha)};
}

} // namespace

VectorArt::VectorArt(std::string svg)
{
    RefuseAllButShapes(svg);
    m_size = SizeOfViewBox(svg);
    // Taken before the text is moved away.
    const size_t hash = std::hash<std::string>()(svg);
    m_layers.push_back(std::make_shared<Drawing>(Drawing{std::move(svg), hash}));
}

void VectorArt::AddOnTop(const VectorArt& other)
{
    // Layers are painted in this order, so the added ones cover the earlier. The size of the view
    // box stays that of this art.
    m_layers.insert(m_layers.end(), other.m_layers.begin(), other.m_layers.end());
    for (const auto& [name, color] : other.m_colors)
        SetColor(name, color);
}

size_t VectorArt::Hash() const
{
    // RasterCache tells art apart by this, so it must cover whatever changes the picture: the
    // layers in their order and both sides of each key colour.
    size_t hash = 0;
    for (const auto& layer : m_layers)
        boost::hash_combine(hash, layer->hash);
    for (const auto& [name, color] : m_colors) {
        boost::hash_combine(hash, color.key.ToBytes());
        boost::hash_combine(hash, color.shown.ToBytes());
    }
    return hash;
}

void VectorArt::Rasterise(Texture& texture) const
{
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, texture.Width(), texture.Height());
    cairo_t* canvas = cairo_create(surface);
    const Finally release([&] {
        cairo_destroy(canvas);
        cairo_surface_destroy(surface);
    });

    // A view box of 24 x 24 in a texture of 96 x 48 is scaled by 4 and 2.
    cairo_scale(canvas, texture.Size().x / m_size.x, texture.Size().y / m_size.y);
    for (const auto& layer : m_layers)
        Paint(canvas, Recoloured(layer->svg), m_size);

    cairo_surface_flush(surface);
    const auto* painted = reinterpret_cast<const uint32_t*>(cairo_image_surface_get_data(surface));
    // Asked for only after all layers are painted, so broken art throws with the texture still
    // untouched.
    const std::span<Pixel> pixels = texture.EditPixels();
    // A texture has its bottom row first. Painting upside down would fail for opacity, clips and masks.
    const size_t width = texture.Width();
    for (size_t row = 0; row < pixels.size(); row += width)
        std::transform(painted + row, painted + row + width, &pixels[pixels.size() - width - row], FromCairo);
}

// In one pass, since one key may be shown in the colour of another.
std::string VectorArt::Recoloured(std::string svg) const
{
    for (size_t at = svg.find('#'); at != svg.npos; at = svg.find('#', at + 1)) {
        // Parsed once before the replacing: with red shown as blue and blue as green, red ends as
        // blue.
        const std::optional<Color> painted = Color::TryParse(std::string_view(svg).substr(at, kHexColorLength));
        for (const auto& [name, color] : m_colors)
            if (painted == color.key)
                svg.replace(at + 1, kHexColorLength - 1, color.shown.ToHex(), 0, kHexColorLength - 1);
    }
    return svg;
}

} // namespace engine
