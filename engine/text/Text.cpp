#include "engine/text/Text.h"

#include "engine/core/RegisterClass.h"
#include "engine/ui/Canvas.h"

namespace engine {

REGISTER_CLASS(Text);

void Text::SetText(std::string_view text)
{
    if (m_text == text)
        return;
    m_text = text;
    TakeUpChange();
}

void Text::SetStyle(const TextStyle& style)
{
    if (m_style == style)
        return;
    const Ref<Font> oldFont = std::exchange(m_style, style).font;
    TakeUpChange();
    if (m_style.font != oldFont)
        MarkMaterial();
}

template<class T>
void Text::SetInStyle(T TextStyle::* field, T value)
{
    TextStyle style = m_style;
    style.*field = value;
    SetStyle(style);
}

void Text::SetFontSize(float size)
{
    SetInStyle(&TextStyle::size, size);
}

void Text::SetFont(Ref<Font> font)
{
    SetInStyle(&TextStyle::font, font);
}

void Text::SetAlignment(TextAlignment alignment)
{
    SetInStyle(&TextStyle::alignment, alignment);
}

void Text::CopyStyleFrom(const Text& other)
{
    SetStyle(other.Style());
    SetColor(other.GetColor());
    SetMaterial(m_ownMaterials.ToKeep(other.GetMaterial()));
}

Ref<Material> Text::OwnMaterial()
{
    SetMaterial(m_ownMaterials.ToWrite(GetMaterial()));
    return GetMaterial();
}

Vector2 Text::PreferredSize() const
{
    return {Wish(Axis::Horizontal).preferred, Wish(Axis::Vertical).preferred};
}

Vector2 Text::PreferredSizeOf(std::string_view text, float width) const
{
    return ShapedText(text, m_style).Measure(width);
}

SizeWish Text::Wish(Axis axis) const
{
    if (axis == Axis::Horizontal)
        return {.preferred = Shaped().Measure().x};
    return {.preferred = Shaped().Measure(GetRectTransform()->Size().x).y};
}

const TextLayout& Text::GetLayout() const
{
    const Rect& box = GetRectTransform()->GetRect();
    const float pixelsPerUnit = PixelsPerUnit();
    if (!m_layout || m_layoutBox != box || m_layoutPixelsPerUnit != pixelsPerUnit) {
        m_layout = Shaped().LayOut(box, pixelsPerUnit);
        m_layoutBox = box;
        m_layoutPixelsPerUnit = pixelsPerUnit;
    }
    return *m_layout;
}

TextLayout Text::LayoutOf(std::string_view text) const
{
    return ShapedText(text, m_style).LayOut(GetRectTransform()->GetRect(), PixelsPerUnit());
}

std::optional<std::string> Text::LinkAt(Vector2 screenPoint) const
{
    const std::optional<Vector2> point = ScreenToLocal(*GetTransform(), screenPoint);
    return point ? GetLayout().LinkAt(*point) : std::nullopt;
}

void Text::TakeUpMagnification(float magnification)
{
    if (SetAndMarkMesh(m_magnification, magnification))
        Rebuild();
}

void Text::OnLoaded()
{
    Forget();
    SetMaterial(m_ownMaterials.ToKeep(GetMaterial()));
}

void Text::BuildMesh(VertexList& mesh)
{
    AddLayout(GetLayout(), mesh);
}

void Text::AddLayout(const TextLayout& layout, VertexList& mesh) const
{
    const size_t quads = layout.outlines.size() + layout.characters.size();
    mesh.vertices.reserve(4 * quads);
    mesh.indices.reserve(6 * quads);
    mesh.pixelCorner = GetRectTransform()->GetRect().min;

    Ref<Texture> texture;
    const auto add = [&](const TextCharacter& character) {
        if (!character.IsVisible())
            return;
        if (character.sprite)
            mesh.UseSprite(character.sprite, character.quad.size);
        else if (character.texture != texture)
            mesh.UseTexture(character.texture);
        texture = character.texture;
        mesh.AddQuad(character.Corners(GetColor()));
    };
    std::ranges::for_each(layout.outlines, add);
    std::ranges::for_each(layout.characters, add);
}

void Text::OnDestroy()
{
    m_ownMaterials.DestroyAll();
    Graphic::OnDestroy();
}

const ShapedText& Text::Shaped() const
{
    if (!m_shaped)
        m_shaped.emplace(m_text, m_style);
    return *m_shaped;
}

float Text::PixelsPerUnit() const
{
    const Ref<Canvas> canvas = GetCanvas();
    return (canvas && canvas->Scale() > 0 ? canvas->Scale() : 1) * m_magnification;
}

void Text::Forget()
{
    m_shaped.reset();
    m_layout.reset();
}

void Text::TakeUpChange()
{
    Forget();
    MarkLayout();
    MarkMesh();
}

} // namespace engine
