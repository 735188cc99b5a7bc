#pragma once

#include "engine/core/Object.h"
#include "engine/math/Bounds.h"
#include "engine/math/Color.h"
#include "engine/math/Matrix.h"
#include "engine/math/Rect.h"

#include <boost/describe/enum.hpp>

#include <array>
#include <cstdint>
#include <vector>

namespace engine {

struct BoneWeights {
    std::array<int, 4> bones{};
    std::array<float, 4> weights{};

    bool operator==(const BoneWeights&) const = default;
};

// Vertices and triangles. Every attribute is either empty or as long as the positions.
struct Geometry {
    static constexpr size_t kUvChannels = 8;

    // Around all positions.
    Bounds GetBounds() const;
    // Keeps the memory, for geometry that is made anew in every frame.
    void Clear();
    // Positions and normals. Mirrored triangles keep their fronts.
    void Transform(const Matrix&);
    // To the last part. The corners are bottom left, then clockwise.
    void AddQuad(const std::array<Vector3, 4>& corners, const std::array<Color, 4>& cornerColors, const Rect& uv);
    void AddQuad(const std::array<Vector3, 4>& corners, Color, const Rect& uv = {{0, 0}, {1, 1}});

    std::vector<Vector3> positions;
    std::vector<Vector3> normals;
    std::vector<Vector4> tangents;
    std::vector<Color> colors;
    std::array<std::vector<Vector4>, kUvChannels> uvs;
    std::vector<BoneWeights> boneWeights;
    // For each bone, from the mesh's space into the bone's.
    std::vector<Matrix> bindPoses;
    // Three indices for each triangle, clockwise as seen from the front. Part n is drawn with material n.
    std::vector<std::vector<uint32_t>> parts;

    BOOST_DESCRIBE_CLASS(Geometry, (), (positions, normals, tangents, colors, uvs, parts), (), ())
};

// Carries normals along with the points that the matrix maps. They come out at any length.
Matrix NormalMatrix(const Matrix&);
// Whether it turns clockwise triangles into counter-clockwise ones.
bool IsMirroring(const Matrix&);

// All are centred and 1 unit across; the capsule and the cylinder are 2 high, and the quad faces -z.
enum class BuiltInShape { None, Cube, Sphere, Capsule, Cylinder, Quad };
BOOST_DESCRIBE_ENUM(BuiltInShape, None, Cube, Sphere, Capsule, Cylinder, Quad)

class MeshPlan;

// An asset file gives its vertices, or names a shape with the size and the place that it shall have. One from a ".mesh"
// file (MeshPlan.h) has a plan in place of vertices, which a renderer builds when it first needs them.
class Mesh : public Asset, public Geometry {
public:
    Mesh() = default;
    Mesh(std::string name, Geometry);

    // Shared: copy it before changing it.
    static Ref<Mesh> Of(BuiltInShape);

    void OnLoaded() override;

    std::shared_ptr<const MeshPlan> plan;

private:
    BuiltInShape m_shape = BuiltInShape::None;
    Vector3 m_scale{1, 1, 1};
    Vector3 m_offset;

    BOOST_DESCRIBE_CLASS(Mesh, (Asset, Geometry), (), (), (m_shape, m_scale, m_offset))
};

} // namespace engine
