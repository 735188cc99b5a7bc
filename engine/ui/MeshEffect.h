#pragma once

#include "engine/core/RectTransform.h"
#include "engine/ui/VertexList.h"

namespace engine {

// Changes the mesh of the graphic on its object each time that it is built, in the order of the components.
// A class that overrides one of its hooks calls the base.
class MeshEffect : public Component {
public:
    static constexpr bool kNeedsRect = true;

    virtual void ChangeMesh(VertexList&) = 0;

protected:
    // For setters.
    void MarkMesh() const;

    void OnEnable() override { MarkMesh(); }
    void OnDisable() override { MarkMesh(); }

private:
    BOOST_DESCRIBE_CLASS(MeshEffect, (Component), (), (), ())
};

// Mirrors the graphic about the middle of its rectangle.
class FlipEffect : public MeshEffect {
public:
    bool Flips(Axis axis) const { return axis == Axis::Horizontal ? m_horizontal : m_vertical; }
    void SetFlips(Axis, bool);

    void ChangeMesh(VertexList&) override;

private:
    bool m_horizontal = false;
    bool m_vertical = false;

    BOOST_DESCRIBE_CLASS(FlipEffect, (MeshEffect), (), (), (m_horizontal, m_vertical))
};

} // namespace engine
