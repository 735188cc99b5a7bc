#include "engine/render/MeshRenderer.h"

#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/render/StandIn.h"

namespace engine {

REGISTER_CLASS(MeshRenderer);
REGISTER_CLASS(SkinnedRenderer);

namespace {

Matrix Blend(const std::vector<Matrix>& poses, const BoneWeights& vertex, const Matrix& withoutBone)
{
    Matrix sum{{}, {}, {}, {}};
    for (size_t i = 0; i < vertex.bones.size(); ++i) {
        const auto bone = static_cast<size_t>(vertex.bones[i]);
        const Matrix& pose = bone < poses.size() ? poses[bone] : withoutBone;
        for (const auto column : {&Matrix::xAxis, &Matrix::yAxis, &Matrix::zAxis, &Matrix::origin})
            sum.*column += pose.*column * vertex.weights[i];
    }
    return sum;
}

} // namespace

Ref<Mesh> MeshRenderer::GetMesh() const
{
    return m_mesh ? m_mesh : Mesh::Of(m_shape);
}

void MeshRenderer::SetMesh(Ref<Mesh> mesh)
{
    m_mesh = mesh;
    m_shape = BuiltInShape::None;
    m_bare = !mesh;
}

Surface MeshRenderer::GetSurface(const Matrix&)
{
    if (m_bare)
        return {};
    Ref<Mesh> mesh = GetMesh();
    if (!mesh) {
        NoteStandIn("the mesh of", Owner()->Path());
        mesh = Mesh::Of(BuiltInShape::Cube);
    }
    return {.geometry = mesh.Get(), .toWorld = GetTransform()->LocalToWorld(), .solid = true};
}

Surface SkinnedRenderer::GetSurface(const Matrix& viewer)
{
    const Surface rigid = MeshRenderer::GetSurface(viewer);
    if (!rigid.geometry || rigid.geometry->boneWeights.size() != rigid.geometry->positions.size() || bones.empty())
        return rigid;

    const Geometry& mesh = *rigid.geometry;
    std::vector<Matrix> poses;
    for (size_t i = 0; i < std::min(bones.size(), mesh.bindPoses.size()); ++i)
        poses.push_back(bones[i] ? bones[i]->LocalToWorld() * mesh.bindPoses[i] : rigid.toWorld);

    m_posed = mesh;
    for (size_t vertex = 0; vertex < mesh.positions.size(); ++vertex) {
        const Matrix pose = Blend(poses, mesh.boneWeights[vertex], rigid.toWorld);
        m_posed.positions[vertex] = pose.Point(mesh.positions[vertex]);
        if (vertex < m_posed.normals.size())
            m_posed.normals[vertex] = pose.Direction(mesh.normals[vertex]);
    }
    return {.geometry = &m_posed, .solid = true};
}

} // namespace engine
