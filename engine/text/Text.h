#pragma once

#include "engine/render/Material.h"
#include "engine/text/ShapedText.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

namespace engine {

// Shows a text with the tags of Markup.h in its rectangle. A change of text or style marks the layout and the mesh, one
// of colour only the mesh, and one of font or material the material too.
class Text : public Graphic, public LayoutSource {
public:
    static constexpr auto kMainField = "text";

    // With its tags.
    const std::string& GetText() const { return m_text; }
    virtual void SetText(std::string_view);

    const TextStyle& Style() const { return m_style; }
    void SetStyle(const TextStyle&);
    float FontSize() const { return m_style.size; }
    void SetFontSize(float);
    void SetFont(Ref<Font>);
    void SetAlignment(TextAlignment);
    // Style, colour and material.
    void CopyStyleFrom(const Text&);
    // To write to: the first call puts a copy in the shared material's place. The copy ends with the text.
    Ref<Material> OwnMaterial();

    // Everything from here on is right at once, also for a text that is inactive or has no canvas.

    // The width without wrapping, and the height at the width of its rectangle.
    Vector2 PreferredSize() const;
    // Of any text in this style, wrapped at that width.
    Vector2 PreferredSizeOf(std::string_view, float width = ShapedText::kAnyWidth) const;
    SizeWish Wish(Axis) const override;

    // Good until the text, the style or the rectangle changes.
    const TextLayout& GetLayout() const;
    // These three tell whether it can be read as it was meant; see TextLayout.
    bool Overflows() const { return GetLayout().overflows; }
    bool IsCut() const { return GetLayout().isCut; }
    float ShownFontSize() const { return m_style.size * GetLayout().scale; }
    // Of any text in this style and rectangle.
    TextLayout LayoutOf(std::string_view) const;
    std::optional<std::string> LinkAt(Vector2 screenPoint) const;

    void TakeUpMagnification(float) override;
    void OnLoaded() override;

protected:
    void BuildMesh(VertexList&) override;
    void OnDestroy() override;

    // For a text that lays itself out in another way.
    float PixelsPerUnit() const;
    void AddLayout(const TextLayout&, VertexList&) const;

private:
    template<class T>
    void SetInStyle(T TextStyle::* field, T value);
    const ShapedText& Shaped() const;
    void Forget();
    void TakeUpChange();

    std::string m_text;
    TextStyle m_style;

    float m_magnification = 1;
    OwnMaterials m_ownMaterials;
    mutable std::optional<ShapedText> m_shaped;
    mutable std::optional<TextLayout> m_layout;
    mutable Rect m_layoutBox;
    mutable float m_layoutPixelsPerUnit = 0;

    BOOST_DESCRIBE_CLASS(Text, (Graphic), (), (), (m_text, m_style))
};

} // namespace engine
