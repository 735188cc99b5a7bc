#pragma once

#include "client/Prelude.h"
#include "engine/base/Enum.h"
#include "engine/render/MeshRenderer.h"

#include <span>

// For preparing scenes: merges renderers into one mesh for each material and each 65,535 vertices. The result is a new
// tree of objects, and the renderers stay as they are. A run that fails leaves nothing behind.
class MeshOptimizer : public Component {
public:
    enum class VertexAttributes {
        Normal = 1,
        Tangent = 2,
        Color = 4,
        UV0 = 8,
        UV1 = 16,
        UV2 = 32,
        UV3 = 64,
        UV4 = 128,
        UV5 = 256,
        UV6 = 512,
        UV7 = 1024,
    };
    BOOST_DESCRIBE_NESTED_ENUM(VertexAttributes, Normal, Tangent, Color, UV0, UV1, UV2, UV3, UV4, UV5, UV6, UV7)

    using Bones = std::vector<Ref<Transform>>;

    // What is taken out of a merged mesh.
    struct Trimming {
        VertexAttributes attributesToKeep{};
        bool deleteBackfaces = false;
        // Its forward axis is the direction of view. None: the main camera's.
        Ref<Transform> deleteBackfacesTransform;
        // By name. Their meshes keep all triangles.
        std::vector<std::string> doubleSidedMaterials;
    };

    MeshOptimizer();

    Ref<SceneObject> Optimize();

    static Ref<SceneObject> CombineMeshRenderersIntoOptimizedObject(std::span<const Ref<MeshRenderer>>,
                                                                    const Trimming&);
    // For renderers that share one skeleton. Vertices at the same place get the weights of the first of them.
    static Ref<SceneObject> CombineSkinnedMeshRenderersIntoOptimizedObject(std::span<const Ref<SkinnedRenderer>>,
                                                                           const Bones&, Ref<Transform> rootBone,
                                                                           const Trimming&);
    // The renderer's mesh without tangents, for new bones of the same names; a bone that is not among them becomes the
    // first. Each matched bone's bind pose goes to its place in the list.
    static Geometry RetargedMeshBoneWeights(const SkinnedRenderer&, const Bones& newBones,
                                            std::vector<Matrix>& outBindPoses);
    // Keeps what faces the viewer or is seen edge-on, and makes one of vertices that are the same in everything.
    static void DeleteBackfaces(Geometry&, Vector3 cameraForward);
    static void ClearChosenAttributes(VertexAttributes attributesToKeep, Geometry&);

    // For the tools.
    static inline bool ShowProgressBar = true;

private:
    void MergeCells(Ref<SceneObject> root, const Trimming&);

    std::vector<Ref<MeshRenderer>> m_meshRenderers;
    bool m_deleteBackfaces = false;
    Ref<Transform> m_deleteBackfacesTransform;
    std::vector<std::string> m_doubleSidedMaterials{"Shadow"};
    // These two are for the tools.
    bool m_deleteRenderersOnBuild = true;
    std::string m_lastSavedPath;
    // The size of a cell on the ground, along x and z. Each cell is merged by itself; without a size there is no grid.
    Vector2 m_groupBounds;
    VertexAttributes m_attributesToKeep;

    BOOST_DESCRIBE_CLASS(MeshOptimizer, (Component), (), (),
                         (m_meshRenderers, m_deleteBackfaces, m_deleteBackfacesTransform, m_doubleSidedMaterials,
                          m_deleteRenderersOnBuild, m_lastSavedPath, m_groupBounds, m_attributesToKeep))
};

ENGINE_FLAG_SET(MeshOptimizer::VertexAttributes)
