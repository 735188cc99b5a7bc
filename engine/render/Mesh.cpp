#include "engine/render/Mesh.h"

#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Shapes.h"

#include <algorithm>

namespace engine {

REGISTER_CLASS(Mesh);

namespace {

struct SharedShapes {
    OrderedMap<BuiltInShape, Ref<Mesh>> meshes;
};

} // namespace

Bounds Geometry::GetBounds() const
{
    if (positions.empty())
        return {};
    Vector3 min = positions.front();
    Vector3 max = min;
    for (const Vector3 position : positions) {
        min = Min(min, position);
        max = Max(max, position);
    }
    return Bounds::FromMinMax(min, max);
}

void Geometry::Clear()
{
    positions.clear();
    normals.clear();
    tangents.clear();
    colors.clear();
    for (std::vector<Vector4>& channel : uvs)
        channel.clear();
    boneWeights.clear();
    bindPoses.clear();
    parts.clear();
}

void Geometry::Transform(const Matrix& matrix)
{
    for (Vector3& position : positions)
        position = matrix.Point(position);
    const Matrix turning = NormalMatrix(matrix);
    for (Vector3& normal : normals) {
        // The normal matrix of a tiny thing leaves too little to normalise.
        const Vector3 turned = turning.Direction(normal);
        normal = turned == Vector3{} ? turned : turned / turned.Length();
    }
    if (IsMirroring(matrix))
        for (std::vector<uint32_t>& indices : parts)
            std::ranges::reverse(indices);
}

void Geometry::AddQuad(const std::array<Vector3, 4>& corners, const std::array<Color, 4>& cornerColors, const Rect& uv)
{
    if (parts.empty())
        parts.emplace_back();
    const auto first = static_cast<uint32_t>(positions.size());
    parts.back().insert(parts.back().end(), {first, first + 1, first + 2, first, first + 2, first + 3});

    const Vector2 max = uv.Max();
    positions.insert(positions.end(), corners.begin(), corners.end());
    colors.insert(colors.end(), cornerColors.begin(), cornerColors.end());
    uvs[0].insert(uvs[0].end(), {{uv.min.x, uv.min.y}, {uv.min.x, max.y}, {max.x, max.y}, {max.x, uv.min.y}});
}

void Geometry::AddQuad(const std::array<Vector3, 4>& corners, Color color, const Rect& uv)
{
    AddQuad(corners, {color, color, color, color}, uv);
}

Mesh::Mesh(std::string name, Geometry geometry)
    : Geometry(std::move(geometry))
{
    SetName(std::move(name));
}

Ref<Mesh> Mesh::Of(BuiltInShape shape)
{
    if (shape == BuiltInShape::None)
        return {};
    Ref<Mesh>& mesh = Service<SharedShapes>().meshes.FindOrAdd(shape);
    if (!mesh)
        mesh = CreateAsset<Mesh>(std::string(EnumName(shape)), GeometryOf(shape));
    return mesh;
}

void Mesh::OnLoaded()
{
    if (m_shape == BuiltInShape::None)
        return;
    static_cast<Geometry&>(*this) = GeometryOf(std::exchange(m_shape, BuiltInShape::None));
    Transform(Matrix::From(m_offset, {}, m_scale));
}

Matrix NormalMatrix(const Matrix& m)
{
    const float side = IsMirroring(m) ? -1 : 1;
    return {Cross(m.yAxis, m.zAxis) * side, Cross(m.zAxis, m.xAxis) * side, Cross(m.xAxis, m.yAxis) * side, {}};
}

bool IsMirroring(const Matrix& m)
{
    return Dot(Cross(m.xAxis, m.yAxis), m.zAxis) < 0;
}

} // namespace engine
