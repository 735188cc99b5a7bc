#include "client/spare/MeshOptimizer.h"

#include "client/spare/GeometryTools.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/render/Camera.h"

#include <algorithm>
#include <limits>
#include <map>

REGISTER_CLASS(MeshOptimizer);

namespace {

// So that the indices fit in 16 bits.
constexpr size_t kMostVertices = 65'535;

template<class R>
struct MaterialGroup {
    Ref<Material> material;
    std::vector<Ref<R>> renderers;
};

template<class Build>
Ref<SceneObject> BuildUnderNewRoot(Build build)
{
    const Ref<SceneObject> root = SceneObject::Create("Optimized");
    try {
        build(root);
    } catch (...) {
        for (const Ref<MeshRenderer>& renderer : root->GetComponentsInChildren<MeshRenderer>())
            renderer->GetMesh()->DestroyNow();
        root->DestroyNow();
        throw;
    }
    return root;
}

// In the order in which the materials first appear.
template<class R>
std::vector<MaterialGroup<R>> GroupByMaterial(std::span<const Ref<R>> renderers)
{
    std::vector<MaterialGroup<R>> groups;
    for (const Ref<R>& renderer : renderers) {
        if (!renderer->GetMesh())
            continue;
        auto group = std::ranges::find(groups, renderer->SharedMaterial(), &MaterialGroup<R>::material);
        if (group == groups.end())
            group = groups.insert(group, {renderer->SharedMaterial()});
        group->renderers.push_back(renderer);
    }
    return groups;
}

Geometry CheckedGeometryOf(const MeshRenderer& renderer)
{
    const Geometry& geometry = renderer.GetGeometry();
    GeometryTools::Check(geometry);
    return geometry;
}

// A piece that is too large by itself gets a batch of its own.
void AddToBatches(std::vector<Geometry>& batches, Geometry piece)
{
    if (batches.empty() || batches.back().positions.size() + piece.positions.size() > kMostVertices)
        batches.emplace_back();
    GeometryTools::Append(batches.back(), std::move(piece));
}

void Trim(Geometry& geometry, const std::string& materialName, const MeshOptimizer::Trimming& trimming)
{
    if (trimming.deleteBackfaces && IndexOf(trimming.doubleSidedMaterials, materialName) < 0) {
        const Ref<Transform> viewer = trimming.deleteBackfacesTransform;
        MeshOptimizer::DeleteBackfaces(geometry, (viewer ? viewer : Camera::Main()->GetTransform())->Forward());
    }
    MeshOptimizer::ClearChosenAttributes(trimming.attributesToKeep, geometry);
    GeometryTools::OrderForVertexCache(geometry);
}

template<class R>
void AddBatchObjects(Ref<SceneObject> root, Ref<Material> material, std::vector<Geometry> batches,
                     const MeshOptimizer::Trimming& trimming)
{
    const std::string materialName = material ? material->Name() : "";
    for (size_t number = 0; number < batches.size(); ++number) {
        Trim(batches[number], materialName, trimming);
        const std::string name = Format("batchMaterial-{0}-{1}", materialName, number);
        const Ref<R> renderer = SceneObject::Create(name, root)->AddComponent<R>();
        renderer->SetMesh(CreateAsset<Mesh>(name + "-mesh", std::move(batches[number])));
        renderer->SetMaterial(material);
    }
}

Vector3 LeastCorner(std::span<const Ref<MeshRenderer>> renderers)
{
    Vector3 least = Vector3{1, 1, 1} * std::numeric_limits<float>::max();
    for (const Ref<MeshRenderer>& renderer : renderers)
        least = Min(least, renderer->WorldBounds().Min());
    return least;
}

} // namespace

MeshOptimizer::MeshOptimizer()
    : m_attributesToKeep(VertexAttributes::Normal | VertexAttributes::Color)
{}

Ref<SceneObject> MeshOptimizer::Optimize()
{
    const Trimming trimming{m_attributesToKeep, m_deleteBackfaces, m_deleteBackfacesTransform, m_doubleSidedMaterials};
    if (m_groupBounds.x <= 0 || m_groupBounds.y <= 0)
        return CombineMeshRenderersIntoOptimizedObject(m_meshRenderers, trimming);
    return BuildUnderNewRoot([&](Ref<SceneObject> root) { MergeCells(root, trimming); });
}

void MeshOptimizer::MergeCells(Ref<SceneObject> root, const Trimming& trimming)
{
    const Vector3 corner = LeastCorner(m_meshRenderers);
    std::map<std::string, std::vector<Ref<MeshRenderer>>> cellsByName;
    for (const Ref<MeshRenderer>& renderer : m_meshRenderers) {
        const Vector3 place = renderer->WorldBounds().center - corner;
        const int column = RoundTowardZero(place.x / m_groupBounds.x);
        const int row = RoundTowardZero(place.z / m_groupBounds.y);
        cellsByName[Format("{0}-optimized{1},{2}", Name(), column, row)].push_back(renderer);
    }

    for (const auto& [name, renderers] : cellsByName) {
        const Ref<SceneObject> cell = CombineMeshRenderersIntoOptimizedObject(renderers, trimming);
        cell->SetName(name);
        cell->SetParent(root);
    }
}

Ref<SceneObject> MeshOptimizer::CombineMeshRenderersIntoOptimizedObject(std::span<const Ref<MeshRenderer>> renderers,
                                                                        const Trimming& trimming)
{
    return BuildUnderNewRoot([&](Ref<SceneObject> root) {
        for (const auto& [material, group] : GroupByMaterial(renderers)) {
            std::vector<Geometry> batches;
            for (const Ref<MeshRenderer>& renderer : group) {
                Geometry piece = CheckedGeometryOf(*renderer);
                GeometryTools::Place(piece, renderer->GetTransform()->LocalToWorld());
                AddToBatches(batches, std::move(piece));
            }
            AddBatchObjects<MeshRenderer>(root, material, std::move(batches), trimming);
        }
    });
}

Ref<SceneObject>
MeshOptimizer::CombineSkinnedMeshRenderersIntoOptimizedObject(std::span<const Ref<SkinnedRenderer>> renderers,
                                                              const Bones& bones, Ref<Transform> rootBone,
                                                              const Trimming& trimming)
{
    return BuildUnderNewRoot([&](Ref<SceneObject> root) {
        for (const auto& [material, group] : GroupByMaterial(renderers)) {
            std::vector<Geometry> batches;
            std::vector<Matrix> bindPoses;
            for (const Ref<SkinnedRenderer>& renderer : group)
                AddToBatches(batches, RetargedMeshBoneWeights(*renderer, bones, bindPoses));
            for (Geometry& batch : batches) {
                GeometryTools::ShareWeightsByPosition(batch);
                batch.bindPoses = bindPoses;
            }
            AddBatchObjects<SkinnedRenderer>(root, material, std::move(batches), trimming);
        }
        for (const Ref<SkinnedRenderer>& merged : root->GetComponentsInChildren<SkinnedRenderer>()) {
            merged->bones = bones;
            merged->rootBone = rootBone;
        }
    });
}

Geometry MeshOptimizer::RetargedMeshBoneWeights(const SkinnedRenderer& source, const Bones& newBones,
                                                std::vector<Matrix>& outBindPoses)
{
    Geometry mesh = CheckedGeometryOf(source);
    mesh.tangents.clear();
    const std::vector<Matrix> oldBindPoses = std::exchange(mesh.bindPoses, {});
    outBindPoses.resize(newBones.size());

    std::vector<int> newIndexOf(source.bones.size());
    for (size_t old = 0; old < source.bones.size(); ++old) {
        const auto namesake = std::ranges::find(newBones, source.bones[old]->Name(), &Transform::Name);
        if (namesake == newBones.end())
            continue;
        newIndexOf[old] = static_cast<int>(namesake - newBones.begin());
        outBindPoses[newIndexOf[old]] = At(oldBindPoses, old);
    }

    for (BoneWeights& vertex : mesh.boneWeights)
        for (int& bone : vertex.bones)
            bone = At(newIndexOf, bone);
    return mesh;
}

void MeshOptimizer::DeleteBackfaces(Geometry& mesh, Vector3 cameraForward)
{
    GeometryTools::Check(mesh);
    for (std::vector<uint32_t>& part : mesh.parts) {
        std::vector<uint32_t> kept;
        for (auto corner = part.begin(); corner != part.end(); corner += 3) {
            const Vector3 a = mesh.positions[corner[0]];
            const Vector3 normal = Cross(mesh.positions[corner[1]] - a, mesh.positions[corner[2]] - a);
            if (Dot(normal, cameraForward) <= 0)
                kept.insert(kept.end(), corner, corner + 3);
        }
        part = std::move(kept);
    }
    GeometryTools::Weld(mesh);
}

void MeshOptimizer::ClearChosenAttributes(VertexAttributes attributesToKeep, Geometry& mesh)
{
    const auto clearUnlessKept = [attributesToKeep](VertexAttributes attribute, auto& values) {
        if (!HasFlags(attributesToKeep, attribute))
            values.clear();
    };
    clearUnlessKept(VertexAttributes::Normal, mesh.normals);
    clearUnlessKept(VertexAttributes::Tangent, mesh.tangents);
    clearUnlessKept(VertexAttributes::Color, mesh.colors);
    for (size_t channel = 0; channel < Geometry::kUvChannels; ++channel)
        clearUnlessKept(VertexAttributes(static_cast<int>(VertexAttributes::UV0) << channel), mesh.uvs[channel]);
}
