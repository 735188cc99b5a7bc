/*
 * Merges small meshes into few and checks the resulting vertices, indices and names. Pieces are
 * built as single triangles, handed to the optimizer as renderers, and the merged meshes are read
 * back from the children of the object it returns. The tests cover batching by material and size,
 * mirrored pieces, removal of faces turned away, grouping into grid cells and the remapping of
 * skins to one skeleton. A broken mesh must throw and leave the scene as it was.
 */
#include "client/spare/MeshOptimizer.h"
#include "engine/assets/Templates.h"
#include "engine/base/Error.h"
#include "engine/core/Transform.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;
using testing::SizeIs;
using Renderers = std::vector<Ref<MeshRenderer>>;

// One triangle that faces -z; further vertices are unused.
Geometry Triangle(size_t vertexCount = 3)
{
    Geometry geometry{.positions = {{0, 0, 0}, {0, 1, 0}, {1, 0, 0}}, .parts = {{0, 1, 2}}};
    // Padding vertices lie at the origin and no index uses them. A count below 3 cuts off a corner
    // that the indices still name, which is how the last test gets its broken mesh.
    geometry.positions.resize(vertexCount);
    return geometry;
}

template<class R = MeshRenderer>
Ref<R> Show(Geometry geometry, Ref<Material> material)
{
    const Ref<R> renderer = SceneObject::Create("Piece")->AddComponent<R>();
    renderer->SetMesh(CreateAsset<Mesh>("Piece", std::move(geometry)));
    renderer->SetMaterial(material);
    return renderer;
}

Ref<Transform> Named(std::string name)
{
    return SceneObject::Create(std::move(name))->GetTransform();
}

// Searches the children as well, so it accepts a single batch or the root above several; for a
// root it yields the first mesh found.
const Mesh& MeshOf(Ref<SceneObject> object)
{
    return *object->GetComponentInChildren<MeshRenderer>()->GetMesh();
}

TEST(MeshOptimizer, BatchesByMaterialAndByVertexCount)
{
    Stage stage;
    const Ref<Material> wood = CreateAsset<Material>("Wood"), stone = CreateAsset<Material>("Stone");
    // 30000 + 35535 fills a batch to exactly 65535 vertices, so the last 3 of the same material
    // open a second one. The mesh of 70000 is over that size but stays whole in its own batch, and
    // the renderer without a mesh is skipped.
    const Renderers renderers{Show(Triangle(30'000), wood), Show(Triangle(70'000), stone), stage.Add<MeshRenderer>(),
                              Show(Triangle(35'535), wood), Show(Triangle(), wood)};
    std::vector<std::string> batches;
    for (const Ref<SceneObject>& batch :
         MeshOptimizer::CombineMeshRenderersIntoOptimizedObject(renderers, {})->Children())
        batches.push_back(MeshOf(batch).Name() + " " + std::to_string(MeshOf(batch).positions.size()));
    EXPECT_THAT(batches, ElementsAre("batchMaterial-Wood-0-mesh 65535", "batchMaterial-Wood-1-mesh 3",
                                     "batchMaterial-Stone-0-mesh 70000"));
}

TEST(MeshOptimizer, PiecesKeepTheirPlaceTheirFrontAndTheirColour)
{
    Stage stage;
    Geometry red = Triangle();
    red.colors.assign(3, Colors::kRed);
    const Renderers renderers{Show(Triangle(), {}), Show(red, {})};
    renderers[1]->GetTransform()->SetPosition({10, 0, 0});
    // A negative scale mirrors the triangle and reverses its winding. The merge has to turn the
    // indices round, or removing backfaces would delete this piece and leave 3 indices instead of
    // 6.
    renderers[1]->GetTransform()->SetLocalScale({-2, 1, 1});

    const Mesh& mesh = MeshOf(MeshOptimizer::CombineMeshRenderersIntoOptimizedObject(
        renderers, {MeshOptimizer::VertexAttributes::Color, true, Named("Viewer")}));
    EXPECT_THAT(mesh.parts, ElementsAre(SizeIs(6)));
    // The corner at x = 1 lands at 10 + 1 * -2 = 8.
    EXPECT_THAT(mesh.positions, testing::Contains(Vector3{8, 0, 0}));
    // The first piece has no colours and is filled with white, so that the colour list stays as
    // long as the vertex list.
    EXPECT_EQ(mesh.colors.at(0), Colors::kWhite);
    EXPECT_EQ(mesh.colors.at(5), Colors::kRed);
}

TEST(MeshOptimizer, BackfacesGoAndEqualVerticesBecomeOne)
{
    // Triangle 0, 6, 1 is wound the other way and goes, taking vertex 6 with it. Vertex 3 equals
    // vertex 0 and is merged. Triangle 3, 4, 5 is seen edge-on and stays.
    Geometry mesh{.positions = {{0, 0, 0}, {0, 1, 0}, {1, 0, 0}, {0, 0, 0}, {0, 1, 0}, {0, 0, 1}, {5, 0, 0}},
                  .parts = {{0, 6, 1, 0, 1, 2}, {3, 4, 5}}};
    mesh.uvs[7].resize(7);
    // Vertex 4 shares its position with vertex 1 but now differs in the last uv set, so it must
    // survive; it becomes index 3 and its uv moves along.
    mesh.uvs[7][4].x = 1;
    MeshOptimizer::DeleteBackfaces(mesh, kForward);
    EXPECT_THAT(mesh.parts, ElementsAre(ElementsAre(0, 1, 2), ElementsAre(0, 3, 4)));
    EXPECT_THAT(mesh.positions, SizeIs(5));
    EXPECT_EQ(mesh.uvs[7].at(3).x, 1);
    EXPECT_TRUE(mesh.normals.empty());

    Geometry turnedAway = Triangle();
    // Seen from the other side the only triangle goes, and its vertices, now unused, go with it.
    MeshOptimizer::DeleteBackfaces(turnedAway, -kForward);
    EXPECT_TRUE(turnedAway.positions.empty());
}

TEST(MeshOptimizer, AGridGivesCellsInTheOrderOfTheirNames)
{
    Stage stage;
    stage.WriteContent("resources/Shadow.asset", R"({"class": "Material"})");
    // Cells are counted from the lowest corner of the group. "far" lies 6 further on both axes: 6
    // / 10 gives cell 0 and 6 / 5 gives cell 1, hence "0,1". It is listed first, yet its cell
    // comes second.
    const Ref<SceneObject> park = Instantiate(Templates::Parse(R"({"name": "Park", "tag": "MainCamera",
        "Camera": {}, "MeshOptimizer": {"meshRenderers": ["#far", "#near"],
                                             "groupBounds": [10, 5], "deleteBackfaces": true},
        "children": [
            {"id": "far", "position": [-14, 0, 106], "MeshRenderer": {"shape": "Cube"}},
            {"id": "near", "position": [-20, 0, 100],
             "MeshRenderer": {"shape": "Cube", "materials": ["Material:Shadow"]}}]})"));
    const Ref<SceneObject> root = park->GetComponent<MeshOptimizer>()->Optimize();

    ASSERT_EQ(root->ChildCount(), 2);
    EXPECT_EQ(root->Child(0)->Name(), "Park-optimized0,0");
    EXPECT_EQ(root->Child(1)->Name(), "Park-optimized0,1");
    // A cube has 12 triangles, or 36 indices. The piece with the Shadow material keeps them all,
    // while the other loses the one face that points away from the camera: 36 - 6 = 30.
    EXPECT_THAT(MeshOf(root->Child(0)).parts[0], SizeIs(36));
    EXPECT_THAT(MeshOf(root->Child(1)).parts[0], SizeIs(30));
    EXPECT_FALSE(MeshOf(root).normals.empty());
    EXPECT_TRUE(MeshOf(root).uvs[0].empty());
}

TEST(MeshOptimizer, SkinsMoveToTheSharedSkeletonAndSurviveBackfaceRemoval)
{
    Stage stage;
    const MeshOptimizer::Bones skeleton{Named("Hip"), Named("Arm"), Named("Hand")};
    const Matrix handPose{.origin = {0, 7, 0}};
    // Creates new bone objects for each skin, so they can be matched to the shared skeleton only
    // by name. "Tail" has no counterpart there.
    const auto skin = [&](std::string bone, float farCorner) {
        Geometry geometry = Triangle();
        geometry.positions[2].x = farCorner;
        geometry.boneWeights.assign(3, {{0, 1, 0, 0}, {0.5f, 0.5f, 0, 0}});
        geometry.bindPoses = {bone == "Hand" ? handPose : Matrix{}, handPose};
        const Ref<SkinnedRenderer> renderer = Show<SkinnedRenderer>(geometry, {});
        renderer->bones = {Named(bone), Named("Tail")};
        return renderer;
    };
    const std::vector renderers{skin("Hand", 1), skin("Arm", 2)};

    const Ref<SceneObject> root = MeshOptimizer::CombineSkinnedMeshRenderersIntoOptimizedObject(
        renderers, skeleton, skeleton[0], {.deleteBackfaces = true, .deleteBackfacesTransform = skeleton[0]});
    // Old index 0 becomes the place of "Hand" or "Arm" in the skeleton, 2 or 1, and the unmatched
    // "Tail" falls back to 0. Slots with zero weight are remapped as well.
    const BoneWeights hand{{2, 0, 2, 2}, {0.5f, 0.5f, 0, 0}}, arm{{1, 0, 1, 1}, {0.5f, 0.5f, 0, 0}};
    // Two corners of the arm lie on corners of the hand and merge into them, keeping the first
    // weights. Only the arm's corner at x = 2 remains, which makes 4 vertices out of 6.
    EXPECT_THAT(MeshOf(root).boneWeights, ElementsAre(hand, hand, hand, arm));
    // "Tail" carries the hand's pose too, but must not pass it on to bone 0, to which its weights
    // fell back.
    EXPECT_THAT(MeshOf(root).bindPoses, ElementsAre(Matrix{}, Matrix{}, handPose));
    EXPECT_EQ(root->GetComponentInChildren<SkinnedRenderer>()->bones, skeleton);
}

TEST(MeshOptimizer, ABrokenMeshLeavesNothingBehind)
{
    Stage stage;
    const Renderers renderers{Show(Triangle(), {}), Show(Triangle(2), CreateAsset<Material>("Stone"))};
    const Ref<Scene> scene = renderers[0]->Owner()->GetScene();
    EXPECT_THROW(MeshOptimizer::CombineMeshRenderersIntoOptimizedObject(renderers, {}), ArgumentError);
    // Only the two pieces are left as roots, so the exception must not leave a partly built result
    // in the scene.
    EXPECT_THAT(scene->Roots(), SizeIs(2));
}

} // namespace
