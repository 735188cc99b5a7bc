/*
 * Decides what a renderer draws and hands it out as a Surface. Geometry built from a mesh plan
 * takes the colours of the renderer's materials and is kept until the plan or one of those colours
 * changes. The skinned renderer asks for the rigid surface first, then bends a copy of its
 * geometry into world space. Surfaces point at geometry that is kept elsewhere, and a later call
 * can overwrite it.
 */
#include "engine/render/MeshRenderer.h"

#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/render/MeshPlan.h"
#include "engine/render/StandIn.h"

#include <algorithm>

namespace engine {

REGISTER_CLASS(MeshRenderer);
REGISTER_CLASS(SkinnedRenderer);

namespace {

Matrix Blend(const std::vector<Matrix>& poses, const BoneWeights& vertex, const Matrix& withoutBone)
{
    // The sum needs zero columns to start from. Two weights of 0.75 and 0.25 on poses with origins
    // at x 0 and 4 give an origin at x 1.
    Matrix sum{{}, {}, {}, {}};
    for (size_t i = 0; i < vertex.bones.size(); ++i) {
        if (vertex.weights[i] == 0)
            continue;
        // A negative index becomes a huge one here, so it takes withoutBone like any other index
        // past the poses.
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

const Geometry& MeshRenderer::GetGeometry() const
{
    const Mesh& mesh = *GetMesh();
    if (!mesh.plan)
        return mesh;
    const std::vector<Color> keyColors = KeyColorsFor(*mesh.plan);
    // m_built shares ownership of its plan, so a new plan cannot turn up at the old address and
    // pass for it.
    if (m_built.plan != mesh.plan || m_built.keyColors != keyColors)
        m_built = {mesh.plan, keyColors, mesh.plan->Build(keyColors)};
    return m_built.geometry;
}

std::vector<Color> MeshRenderer::KeyColorsFor(const MeshPlan& plan) const
{
    std::vector<Color> colors;
    for (const MeshPlan::Key& key : plan.keys) {
        const auto giver =
            std::ranges::find_if(SharedMaterials(), [&](Ref<Material> each) { return each && each->Has(key.name); });
        colors.push_back(giver == SharedMaterials().end() ? key.color : (*giver)->GetColor(key.name));
    }
    return colors;
}

Surface MeshRenderer::GetSurface(const Matrix&)
{
    if (m_bare)
        return {};
    if (!GetMesh())
        NoteStandIn("the mesh of", Owner()->Path());
    const Geometry* geometry = GetMesh() ? &GetGeometry() : Mesh::Of(BuiltInShape::Cube).Get();
    return {.geometry = geometry, .toWorld = GetTransform()->LocalToWorld(), .solid = true};
}

Surface SkinnedRenderer::GetSurface(const Matrix& viewer)
{
    const Surface rigid = MeshRenderer::GetSurface(viewer);
    if (!rigid.geometry || rigid.geometry->boneWeights.size() != rigid.geometry->positions.size() || bones.empty())
        return rigid;

    const Geometry& mesh = *rigid.geometry;
    std::vector<Matrix> poses;
    // The bind pose takes a vertex into the space of its bone, and the bone takes it to the world
    // from there. An empty bone moves with the renderer.
    for (size_t i = 0; i < std::min(bones.size(), mesh.bindPoses.size()); ++i)
        poses.push_back(bones[i] ? bones[i]->LocalToWorld() * mesh.bindPoses[i] : rigid.toWorld);

    m_posed = mesh;
    for (size_t vertex = 0; vertex < mesh.positions.size(); ++vertex) {
        const Matrix pose = Blend(poses, mesh.boneWeights[vertex], rigid.toWorld);
        m_posed.positions[vertex] = pose.Point(mesh.positions[vertex]);
        if (vertex < m_posed.normals.size())
            m_posed.normals[vertex] = pose.Direction(mesh.normals[vertex]);
    }
    // The positions are already in world space, so toWorld stays unset; setting it would move them
    // twice.
    return {.geometry = &m_posed, .solid = true};
}

} // namespace engine
