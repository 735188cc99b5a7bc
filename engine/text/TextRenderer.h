#pragma once

#include "engine/render/Renderer.h"
#include "engine/text/TextStyle.h"

namespace engine {

// A text in the 3D scene, in a box around its origin that is read from -z. Sizes are in local units. It is drawn
// anew when its size on the screen has changed much.
class TextRenderer : public Renderer {
public:
    const std::string& GetText() const { return m_text; }
    void SetText(std::string_view text) { Change(m_text, std::string(text)); }
    const TextStyle& Style() const { return m_style; }
    void SetStyle(const TextStyle& style) { Change(m_style, style); }
    Vector2 Box() const { return m_box; }
    void SetBox(Vector2 size) { Change(m_box, size); }
    void SetBoxWidth(float width) { SetBox({width, m_box.y}); }

    Surface GetSurface(const Matrix& viewer) override;

protected:
    void OnDestroy() override;

private:
    template<class T>
    void Change(T& field, const T& value)
    {
        if (std::exchange(field, value) != value)
            m_built = false;
    }

    void Build(float pixelSize);

    std::string m_text;
    TextStyle m_style{.size = 1};
    Vector2 m_box{10, 2};

    bool m_built = false;
    // How large the style's size was drawn.
    float m_pixelSize = 0;
    Geometry m_geometry;
    Ref<Texture> m_sheet;

    BOOST_DESCRIBE_CLASS(TextRenderer, (Renderer), (), (), (m_text, m_style, m_box))
};

} // namespace engine
