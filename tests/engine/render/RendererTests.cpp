#include "engine/assets/Templates.h"
#include "engine/base/Error.h"
#include "engine/core/Transform.h"
#include "engine/render/BlobShadow.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SpriteRenderer.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

MATCHER_P2(Spans, min, max, "")
{
    *result_listener << arg.Min() << " to " << arg.Max();
    return Distance(arg.Min(), min) < 1e-4f && Distance(arg.Max(), max) < 1e-4f;
}

TEST(Renderer, WritesToOneCopyOfASharedMaterialWhichEndsWithIt)
{
    Stage stage;
    const Ref<Material> shared = CreateAsset<Material>("Door");
    shared->SetFloat("_SheenEnabled", 1);
    const Ref<MeshRenderer> door = stage.Add<MeshRenderer>();
    door->SetMaterial(shared);

    const Ref<Material> copy = door->OwnMaterial();
    door->OwnMaterial()->SetColor("_EmissionColor", Colors::kRed);

    EXPECT_EQ(door->SharedMaterial(), copy);
    EXPECT_EQ(copy->GetColor("_EmissionColor"), Colors::kRed);
    EXPECT_EQ(copy->GetFloat("_SheenEnabled"), 1);
    EXPECT_FALSE(shared->Has("_EmissionColor"));
    EXPECT_THROW(door->OwnMaterial(1), LookupError);

    door->SetMaterial(shared);
    EXPECT_NE(door->OwnMaterial(), shared);

    door->Destroy();
    stage.Frame();
    EXPECT_FALSE(copy);
    EXPECT_TRUE(shared);
}

TEST(Renderer, ACopiedObjectKeepsItsLookWhenTheModelIsGone)
{
    Stage stage;
    const Ref<MeshRenderer> model = stage.Add<MeshRenderer>();
    model->OwnMaterial()->SetMainColor(Colors::kRed);

    const Ref<MeshRenderer> copy = Instantiate(model);
    model->OwnMaterial()->SetMainColor(Colors::kBlue);
    model->Destroy();
    stage.Frame();

    EXPECT_EQ(copy->SharedMaterial()->MainColor(), Colors::kRed);
}

TEST(Renderer, TemplatesNameShapesMeshesAndMaterials)
{
    Stage stage;
    stage.WriteContent("resources/Head.asset",
                       R"({"class": "Mesh", "shape": "Sphere", "scale": [2, 2, 2], "offset": [0, 3, 0]})");
    stage.WriteContent("resources/Skin.asset",
                       R"({"class": "Material", "shader": "Unlit", "colors": [["_Color", "#FF0000"]]})");

    const Ref<SceneObject> player = Instantiate(Templates::Parse(R"({"rotation": [0, 0, 90],
        "MeshRenderer": {"shape": "Capsule"},
        "children": [{"SkinnedRenderer": {"mesh": "Mesh:Head", "materials": ["Material:Skin"]}}]})"));

    const std::vector<Ref<Renderer>> parts = player->GetComponentsInChildren<Renderer>();
    EXPECT_THAT(parts[0]->WorldBounds(), Spans(Vector3{-1, -0.5f, -0.5f}, Vector3{1, 0.5f, 0.5f}));
    EXPECT_THAT(parts[1]->WorldBounds(), Spans(Vector3{-4, -1, -1}, Vector3{-2, 1, 1}));
    EXPECT_EQ(parts[1]->SharedMaterial()->MainColor(), Colors::kRed);
}

TEST(Renderer, EveryTriangleOfAShapeFacesOutward)
{
    Stage stage;
    for (const BuiltInShape shape : {BuiltInShape::Cube, BuiltInShape::Sphere, BuiltInShape::Capsule,
                                     BuiltInShape::Cylinder, BuiltInShape::Quad}) {
        const Geometry& mesh = *Mesh::Of(shape);
        const std::vector<uint32_t>& indices = mesh.parts.at(0);
        for (size_t i = 0; i < indices.size(); i += 3) {
            const Vector3 a = mesh.positions[indices[i]];
            const Vector3 face = Cross(mesh.positions[indices[i + 1]] - a, mesh.positions[indices[i + 2]] - a);
            ASSERT_GE(Dot(face, mesh.normals[indices[i]]), -1e-6f) << Mesh::Of(shape)->Name();
            ASSERT_GE(Dot(a, mesh.normals[indices[i]]), 0) << Mesh::Of(shape)->Name();
        }
    }
}

TEST(Renderer, SkinFollowsItsBonesByWeight)
{
    Stage stage;
    const Ref<Mesh> mesh = CreateAsset<Mesh>();
    mesh->positions = {{0, 0, 0}, {0, 2, 0}};
    mesh->boneWeights = {{{0}, {1}}, {{0, 1}, {0.5f, 0.5f}}};
    mesh->bindPoses = {{}, {.origin = {0, -2, 0}}};
    const Ref<SkinnedRenderer> skin = stage.Add<SkinnedRenderer>();
    skin->SetMesh(mesh);
    skin->bones = {SceneObject::Create("Hip")->GetTransform(), SceneObject::Create("Neck")->GetTransform()};

    skin->bones[1]->SetPosition({4, 2, 0});

    EXPECT_THAT(skin->WorldBounds(), Spans(Vector3{}, Vector3{2, 2, 0}));
}

TEST(Renderer, ASpriteHangsFromItsPivot)
{
    Stage stage;
    const Ref<SpriteRenderer> arrow = stage.Add<SpriteRenderer>();
    arrow->sprite = CreateAsset<Sprite>(CreateAsset<Texture>(150, 100));
    arrow->sprite->pivot = {0.5f, 0};
    arrow->sprite->padding = {50, 0, 0, 0};

    EXPECT_THAT(arrow->WorldBounds(), Spans(Vector3{-0.5f, 0, 0}, Vector3{1, 1, 0}));
}

TEST(Trail, FollowsItsObjectRunsOutAndShowsNoJumpAfterAClear)
{
    Stage stage;
    const Ref<Trail> trail = stage.Add<Trail>();
    const auto moveTo = [&](float x) {
        trail->GetTransform()->SetPosition({x, 0, 10});
        stage.Frame();
    };
    for (const float x : {0.f, 1.f, 1.f, 2.f})
        moveTo(x);
    EXPECT_EQ(trail->PointCount(), 3);
    EXPECT_NEAR(trail->WorldBounds().size.x, 2, 0.01f);
    EXPECT_NEAR(trail->WorldBounds().size.y, trail->startWidth, 0.01f);

    trail->SetEnabled(false);
    moveTo(50);
    trail->Clear();
    trail->SetEnabled(true);
    moveTo(50);
    moveTo(51);
    EXPECT_NEAR(trail->WorldBounds().Min().x, 50, 0.01f);

    trail->emitting = false;
    moveTo(60);
    EXPECT_NEAR(trail->WorldBounds().Max().x, 51, 0.01f);
    stage.Run(trail->lifetime);
    EXPECT_EQ(trail->PointCount(), 0);
}

TEST(SpriteRenderer, IsStretchedToItsSizeAboutItsPivot)
{
    Stage stage;
    const Ref<SpriteRenderer> arrow = stage.Add<SpriteRenderer>();
    arrow->sprite = CreateAsset<Sprite>(CreateAsset<Texture>(50, 100));
    arrow->sprite->pivot = {0.5f, 0};
    arrow->size.y = 30;

    EXPECT_EQ(arrow->WorldBounds().Min(), (Vector3{-0.25f, 0, 0}));
    EXPECT_NEAR(arrow->WorldBounds().Max().y, 30, 1e-4);
}

TEST(BlobShadow, StaysFlatOnTheGroundAndDwindlesAsItsObjectRises)
{
    Stage stage;
    const Ref<BlobShadow> shadow = stage.Add<BlobShadow>();
    shadow->GetTransform()->SetRotation(Quaternion::FromEuler({90, 0, 0}));
    shadow->GetTransform()->SetLocalScale({2, 2, 2});
    EXPECT_NEAR(Distance(shadow->WorldBounds().size, {2, 0, 2}), 0, 1e-4);

    shadow->GetTransform()->SetPosition({3, 1, 4});
    EXPECT_NEAR(Distance(shadow->WorldBounds().center, {3, 0, 4}), 0, 1e-4);
    EXPECT_LT(shadow->WorldBounds().size.x, 1.9);
    EXPECT_NEAR(shadow->GetSurface({}).geometry->colors.back().a, 0.5, 1e-4);

    for (const float height : {2.0f, -1.1f}) {
        shadow->GetTransform()->SetPosition({3, height, 4});
        EXPECT_FALSE(shadow->GetSurface({}).geometry) << height;
    }
}

} // namespace
} // namespace engine
