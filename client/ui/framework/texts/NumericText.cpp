/*
 * Shows changing numbers without a new layout for each. Show turns the values into a key with 8
 * for every digit, finds or makes the shape for that key, and writes the real digits into the text
 * alone. Measuring and layout work on the shape's 8s, and BuildMesh puts the real glyphs in their
 * places. While m_key is set, its shape must be in m_shapes, because Shaped and Place look it up
 * there.
 */
#include "client/ui/framework/texts/NumericText.h"

#include "engine/base/Format.h"
#include "engine/base/Rounding.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Localiser.h"

REGISTER_CLASS(vtText);
REGISTER_CLASS(NumericText);

namespace {

constexpr char kPlaceholder = '8';

bool IsDigit(char character)
{
    return character >= '0' && character <= '9';
}

std::string WithPlaceholders(std::string text)
{
    std::ranges::replace_if(text, IsDigit, kPlaceholder);
    return text;
}

std::string JoinValues(std::span<const std::string> values)
{
    // The line break keeps the values apart: 1 and 23 give the key "8\n88", 12 and 3 give "88\n8".
    return Join(values, "\n");
}

std::string Fill(std::string_view format, const std::vector<std::string>& values)
{
    return FormatList(format, std::vector<FormatArgument>(values.begin(), values.end()));
}

void TakeGlyph(const TextCharacter& glyph, float scale, Vector2 shift, TextCharacter& slot)
{
    slot.quad = {glyph.quad.min * scale + shift, glyph.quad.size * scale};
    slot.texture = glyph.texture;
    slot.uv = glyph.uv;
    slot.pixelsPerUnit = glyph.pixelsPerUnit / scale;
}

// The scale differs from 1 only inside a size tag. The glyph moves by whole pixels, which keeps it crisp.
void SwapDigit(TextLayout& text, size_t index, const TextLayout& digits, int digit, float pixelsPerUnit)
{
    const Rect slot = text.characters[index].quad;
    const Rect eight = digits.characters[kPlaceholder - '0'].quad;
    const float scale = slot.size.y / eight.size.y;
    const float across = slot.Center().x - digits.characters[digit].quad.Center().x * scale;
    // At 2 pixels per unit, a move of 3.3 is 6.6 pixels, rounded to 7, so 3.5 units. Vertically
    // the digit moves as the 8 would to fill the slot, which keeps them on one line.
    const Vector2 shift{RoundHalfUp(across * pixelsPerUnit) / pixelsPerUnit, slot.min.y - eight.min.y * scale};

    TakeGlyph(digits.characters[digit], scale, shift, text.characters[index]);
    if (!text.outlines.empty())
        TakeGlyph(digits.outlines[digit], scale, shift, text.outlines[index]);
}

} // namespace

void NumericText::OnWake()
{
    if (const Ref<Localiser> localiser = GetComponent<Localiser>())
        localiser->onLocalised.Add(this, &NumericText::OnLocalised);
}

void NumericText::OnLocalised()
{
    if (!IsActiveAndEnabled())
        return;
    Refresh(!m_onLocalize);
    m_onLocalize();
}

void NumericText::SetText(std::string_view text)
{
    // Without this the key would remain and the new text would be drawn from the old shape.
    ClearNumericValue();
    Text::SetText(text);
}

void NumericText::ClearNumericValue()
{
    if (std::exchange(m_key, std::nullopt))
        MarkAll();
}

void NumericText::Refresh(bool setNew)
{
    if (!m_key)
        return;
    ClearNumericValue();
    m_shapes.Clear();
    if (setNew)
        RepeatLastCall();
}

void NumericText::Show(std::string_view format, std::span<const std::string> values)
{
    if (format != m_format) {
        Refresh(false);
        // Refresh does nothing when no value shows, but shapes of the old format may still be
        // held, and their keys do not name the format.
        m_shapes.Clear();
        m_format = format;
    }
    const std::string joined = JoinValues(values);
    const std::string key = WithPlaceholders(joined);
    if (!m_shapes.Contains(key))
        m_shapes.Add(key, MakeShape(m_format, values));
    // From 10 to 11 the key stays "88" and nothing is marked. From 9 to 10 it changes, as it does
    // for the first value after an ordinary text.
    if (std::exchange(m_key, key) != key)
        MarkAll();

    const Shape& shape = m_shapes.At(key);
    std::string text = shape.text;
    // For "{0}/{1}" with 3 and 12, the joined values are "3\n12" and the shape is "8/88". Bytes 0,
    // 2 and 3 of each correspond, which gives "3/12".
    for (const Slot& slot : shape.slots)
        text[slot.inText] = joined[slot.inValues];
    // Goes past the override of SetText, which would clear the key. The flag holds back
    // MarkLayout, since the layout of the 8s still fits.
    m_isSwappingDigits = true;
    Text::SetText(text);
    m_isSwappingDigits = false;
}

// A digit shows wherever the filled format changes with it, however often and in whatever order the values are named.
NumericText::Shape NumericText::MakeShape(std::string_view format, std::span<const std::string> values)
{
    std::vector<std::string> eights;
    std::ranges::transform(values, std::back_inserter(eights), WithPlaceholders);
    Shape shape{.text = Fill(format, eights)};

    size_t inValues = 0;
    for (std::string& value : eights) {
        for (char& character : value) {
            if (character == kPlaceholder) {
                // Turns one digit into 0 and looks for the bytes that change. An 8 written in the
                // format itself does not change, so it gets no slot. This costs one filling per
                // digit, but only once for each shape.
                character = '0';
                const std::string changed = Fill(format, eights);
                character = kPlaceholder;
                for (size_t inText = 0; inText < changed.size(); ++inText)
                    if (changed[inText] != shape.text[inText])
                        shape.slots.push_back({inText, inValues});
            }
            ++inValues;
        }
        // Steps over the line break that JoinValues puts between values.
        ++inValues;
    }
    return shape;
}

void NumericText::MarkLayout()
{
    if (!m_isSwappingDigits)
        Text::MarkLayout();
}

SizeWish NumericText::Wish(Axis axis) const
{
    if (!m_key)
        return Text::Wish(axis);
    const bool across = axis == Axis::Horizontal;
    // Measured on the 8s, so the wished size is the same for all values of one shape.
    return {.preferred = across ? Shaped().Measure().x : Shaped().Measure(GetRectTransform()->Size().x).y};
}

void NumericText::BuildMesh(VertexList& mesh)
{
    if (!m_key)
        return Text::BuildMesh(mesh);

    const Placed& placed = Place();
    // A copy, so that the stored layout keeps its 8s for the next value.
    TextLayout layout = placed.text;
    for (size_t index = 0; index < layout.characters.size(); ++index) {
        const TextCharacter& slot = layout.characters[index];
        if (slot.codePoint == kPlaceholder && slot.IsVisible())
            SwapDigit(layout, index, placed.digits, GetText()[slot.sourceIndex] - '0', placed.pixelsPerUnit);
    }
    AddLayout(layout, mesh);
}

const ShapedText& NumericText::Shaped() const
{
    Shape& shape = m_shapes.At(*m_key);
    if (!shape.shaped || shape.style != Style()) {
        shape.style = Style();
        shape.shaped.emplace(shape.text, shape.style);
        // The placement was made from the old shaping. Place calls this method before it looks at
        // the placement for that reason.
        shape.placed.reset();
    }
    return *shape.shaped;
}

const NumericText::Placed& NumericText::Place() const
{
    const ShapedText& shaped = Shaped();
    const Rect box = GetRectTransform()->GetRect();
    const float pixelsPerUnit = PixelsPerUnit();
    std::optional<Placed>& placed = m_shapes.At(*m_key).placed;
    if (placed && placed->box == box && placed->pixelsPerUnit == pixelsPerUnit)
        return *placed;

    TextLayout text = shaped.LayOut(box, pixelsPerUnit);
    // SwapDigit finds a glyph by its digit, so all ten must be laid out on one line however narrow
    // the box is. The scale brings them to the size the text was fitted to.
    TextStyle style = Style();
    style.size *= text.scale;
    style.wrap = false;
    style.overflow = TextOverflow::Spill;
    return placed.emplace(box, pixelsPerUnit, std::move(text),
                          ShapedText("0123456789", style).LayOut(box, pixelsPerUnit));
}
