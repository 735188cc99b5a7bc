#pragma once

#include "engine/render/Renderer.h"

namespace engine {

// A template gives it a mesh or names a shape. With neither, a cube stands in. Each key colour of a mesh file is
// replaced by the colour of that name in the first of the materials that has one.
class MeshRenderer : public Renderer {
public:
    static constexpr auto kMainField = "mesh";

    Ref<Mesh> GetMesh() const;
    // None draws nothing.
    void SetMesh(Ref<Mesh>);
    // The vertices of its mesh, in its own colours. Throws without a mesh.
    const Geometry& GetGeometry() const;

    Surface GetSurface(const Matrix& viewer) override;

private:
    struct Built {
        std::shared_ptr<const MeshPlan> plan;
        std::vector<Color> keyColors;
        Geometry geometry;
    };

    std::vector<Color> KeyColorsFor(const MeshPlan&) const;

    mutable Built m_built;
    Ref<Mesh> m_mesh;
    BuiltInShape m_shape = BuiltInShape::None;
    // It has no mesh on purpose.
    bool m_bare = false;

    BOOST_DESCRIBE_CLASS(MeshRenderer, (Renderer), (), (), (m_mesh, m_shape, m_bare))
};

// Its vertices follow bones. Without bones or weights it is drawn like any other mesh.
class SkinnedRenderer : public MeshRenderer {
public:
    Surface GetSurface(const Matrix& viewer) override;

    std::vector<Ref<Transform>> bones;
    Ref<Transform> rootBone;

private:
    Geometry m_posed;

    BOOST_DESCRIBE_CLASS(SkinnedRenderer, (MeshRenderer), (bones, rootBone), (), ())
};

} // namespace engine
