#pragma once

#include "engine/core/RectTransform.h"
#include "engine/ui/VertexList.h"

#include <utility>

namespace engine {

class Canvas;
class Material;

// Something that a canvas draws and that can be touched. By itself it is a plain rectangle of its colour.
// A class that overrides one of its hooks calls the base.
class Graphic : public Component {
public:
    static constexpr bool kNeedsRect = true;
    static constexpr auto kMainField = "color";

    Color GetColor() const { return m_color; }
    void SetColor(Color);
    float Alpha() const { return m_color.a; }
    void SetAlpha(float alpha) { SetColor(m_color.WithAlpha(alpha)); }
    // Multiplied in while drawing, so that a control can show its state and leave the colour to its screen.
    Color Tint() const { return m_tint; }
    void SetTint(Color tint) { m_tint = tint; }

    // Empty for the plain one.
    Ref<Material> GetMaterial() const { return m_material; }
    void SetMaterial(Ref<Material>);
    virtual Ref<Material> ShownMaterial() const { return m_material; }
    virtual Ref<Texture> ShownTexture() const { return {}; }
    // False for one that lacks its picture, whatever its mesh still holds.
    virtual bool IsDrawn() const { return true; }
    // What it leaves open as the shape of a mask, by the alpha of the vertices. Empty: all that its mesh and the alpha
    // of its texture cover.
    virtual VertexList MaskOpening() const { return {}; }

    // Before each drawing: about how many times larger than its canvas's scale it shows. It changes in few steps, so
    // pictures may be made anew for each.
    virtual void TakeUpMagnification(float) {}

    bool TakesTouches() const { return m_takesTouches; }
    void SetTakesTouches(bool takes) { m_takesTouches = takes; }

    // What is marked is rebuilt in the canvas step. Enabling marks everything.
    virtual void MarkLayout();
    virtual void MarkMesh();
    virtual void MarkMaterial();
    void MarkAll();
    // Rebuilds the mesh and the material inside the call, as far as they are marked.
    void Rebuild();
    // As last rebuilt, with the mesh effects applied.
    const VertexList& Vertices() const { return m_vertices; }

    // The nearest one above it, if any.
    Ref<Canvas> GetCanvas() const;
    // Its rectangle, with corner and size rounded to whole pixels of the canvas.
    Rect PixelRect() const;

protected:
    // The list is empty.
    virtual void BuildMesh(VertexList&);
    virtual void RebuildMaterial() {}

    // For setters: only a changed value marks the mesh. Answers whether it did.
    template<class T>
    bool SetAndMarkMesh(T& field, const std::type_identity_t<T>& value)
    {
        if (std::exchange(field, value) == value)
            return false;
        MarkMesh();
        return true;
    }

    void OnEnable() override;
    void OnDisable() override;
    void OnRectResized() override;
    void OnParentChanged() override;

private:
    void Mark(bool& flag);

    Color m_color = Colors::kWhite;
    Ref<Material> m_material;
    bool m_takesTouches = true;

    Color m_tint = Colors::kWhite;
    VertexList m_vertices;
    bool m_meshMarked = false;
    bool m_materialMarked = false;
    bool m_queued = false;

    BOOST_DESCRIBE_CLASS(Graphic, (Component), (), (), (m_color, m_material, m_takesTouches))
};

// Takes touches and draws nothing.
class TouchArea : public Graphic {
protected:
    void BuildMesh(VertexList&) override {}

private:
    BOOST_DESCRIBE_CLASS(TouchArea, (Graphic), (), (), ())
};

} // namespace engine
