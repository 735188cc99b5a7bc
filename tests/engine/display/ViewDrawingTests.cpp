#include "engine/device/Quality.h"
#include "engine/render/Shader.h"
#include "tests/engine/display/Picture.h"

namespace engine {
namespace {

using namespace Colors;

struct Effect : Component, CameraObserver {
    void OnBeforeImage() override { setGlobals(GlobalShaderValues()); }
    Ref<Material> OnAfterImage() override { return material; }

    std::function<void(ShaderValues&)> setGlobals = [](ShaderValues&) {};
    Ref<Material> material;
};

TEST_F(Picture, TheEdgesOfSolidsAreSmoothUnlessTheQualityIsLow)
{
    Put(BuiltInShape::Quad, kRed, {-4.9f, 0, 10}, {10, 10, 1});

    Expect({{"the half covered pixel", 50, 50, {0.5f, 0, 0.5f, 1}}});
    Quality::Current().level = 0;
    Put(BuiltInShape::Quad, kRed, {-4.85f, 0, 10}, {10, 10, 1});
    Expect({{"the mostly covered pixel", 50, 50, kRed}, {"the next one", 51, 50, kBlue}});
}

TEST_F(Picture, DecalsLieOnTheGroundAndOnEachOtherWithoutFightingButStayBehindSolids)
{
    const auto lay = [](Color color, Vector3 position, float side, const char* shader) {
        Put(BuiltInShape::Quad, color, position, {side, side, 1}, shader)->GetTransform()->SetEulerAngles({90, 0, 0});
    };
    lay(kGreen, {0, -2, 0}, 900, "Unlit");
    lay(kWhite, {0.3f, -2, 4}, 77, "Decal");
    lay(kRed, {-0.7f, -2, 9}, 61, "Decal");
    Put(BuiltInShape::Cube, kYellow, {0, -1.5f, 5}, {1, 1, 1});

    Expect({{"the solid on them", 50, 30, kYellow}});
    const Ref<Texture> picture = Display::TakePicture();
    for (int y = 0; y < 44; ++y)
        for (int x = 0; x < 40; ++x)
            ASSERT_EQ(picture->PixelAt(x, y), kRed) << x << ", " << y;
}

TEST_F(Picture, VertexColoursFadeABlendedMeshAndItsTextureRepeats)
{
    Geometry band;
    band.AddQuad({Vector3{-10, -10, 0}, {-10, 10, 0}, {10, 10, 0}, {10, -10, 0}},
                 {kRed, kRed, kRed.WithAlpha(0), kRed.WithAlpha(0)}, {{0, 0}, {1, 2}});
    const Ref<MeshRenderer> renderer = Put(BuiltInShape::Quad, kWhite, {0, 0, 10}, {1, 1, 1}, "Transparent");
    renderer->SetMesh(CreateAsset<Mesh>("Band", band));
    renderer->OwnMaterial()->SetMainTexture(HalfWhite());

    Expect({{"the first round", 25, 37, {0.75f, 0, 0.25f, 1}},
            {"the second round's clear half", 25, 62, kBlue},
            {"its white half", 75, 87, {0.25f, 0, 0.75f, 1}}});
}

TEST_F(Picture, FogGrowsWithDistanceThinsWithHeightAndIsThatOfTheCameraThatSetIt)
{
    camera->Owner()->AddComponent<Effect>()->setGlobals = [](ShaderValues& values) {
        values.SetKeyword(Shader::kFog, true);
        values.SetVector("uExponentialFogParams", {0.1f, 1, 5, 0.1f});
        values.SetVector("uExponentialFogColorOpacity", {1, 1, 1, 0.2f});
        values.SetVector("uDirectionalInscatteringStartFalloffAndInscatterFalloff", {0, 1, 100, 0});
    };
    Make(R"({"Camera": {"order": 1, "clearing": "DepthOnly", "layerMask": 0}})")->AddComponent<Effect>()->setGlobals =
        [](ShaderValues& values) { values.SetKeyword(Shader::kFog, false); };
    Put(BuiltInShape::Quad, kBlack, {-2, 0, 4}, {1, 1, 1});
    Put(BuiltInShape::Quad, kBlack, {0, 0, 19.4f}, {2, 2, 1});
    Put(BuiltInShape::Quad, kBlack, {0, 15, 19.4f}, {2, 2, 1});
    Put(BuiltInShape::Quad, kBlack, {250, -10, 500}, {50, 50, 1});

    Expect({{"before its start", 25, 50, kBlack},
            {"at the eye's height", 50, 50, {0.47f, 0.47f, 0.47f, 1}},
            {"high above", 50, 88, {0.09f, 0.09f, 0.09f, 1}},
            {"far away, at its limit", 75, 49, {0.8f, 0.8f, 0.8f, 1}}});
}

TEST_F(Picture, AGradedImageIsLookedUpInItsTableAndDarkensTowardsTheCorners)
{
    // It turns red into green, green into blue and blue into red.
    const Ref<Texture> table = CreateAsset<Texture>(16, 4);
    for (int x = 0; x < 16; ++x)
        for (int y = 0; y < 4; ++y)
            table->SetPixel(x, y, {x / 4 / 3.f, x % 4 / 3.f, y / 3.f, 1});
    const Ref<Material> grading = camera->Owner()->AddComponent<Effect>()->material = CreateAsset<Material>("Graded");
    grading->SetTexture("_uLUTTexture", table);
    grading->SetColor("_VinColor", kBlack);
    for (const auto& [name, value] : {std::pair{"_VinMin", 0.5f}, {"_VinMax", 0.9f}, {"_VinTopFade", 1}})
        grading->SetFloat(name, value);
    camera->clearColor = {0.2f, 0.9f, 0.5f, 1};

    Expect({{"the middle", 50, 50, {0.5f, 0.2f, 0.9f, 1}},
            {"a lower corner", 1, 1, kBlack},
            {"an upper corner", 98, 99, {0.5f, 0.2f, 0.9f, 1}}});
    grading->SetTexture("_uLUTTexture", nullptr);
    Expect({{"the middle without a table", 50, 50, camera->clearColor}, {"the corner", 1, 1, kBlack}});
}

TEST_F(Picture, AnOutlineIsAsWideAsItIsSetAtAnyDistance)
{
    GlobalShaderValues().SetFloat(Shader::kOutlineWidth, 6);
    camera->fieldOfView = 20;
    const Ref<MeshRenderer> ball = Put(BuiltInShape::Sphere, kBlack, {}, {}, "Outlined");
    ball->OwnMaterial()->SetColor(Material::kOutlineColor, kRed);

    for (const float distance : {2.f, 200.f}) {
        ball->GetTransform()->SetPosition({0, 0, distance});
        ball->GetTransform()->SetLocalScale(Vector3{1, 1, 1} * camera->HalfViewAt(distance).y);
        Expect({{"the ball", 73, 50, kBlack}, {"the line", 76, 50, kRed}, {"its edge", 50, 20, kRed}});
        Expect({{"beyond it", 82, 50, kBlue}});
    }
}

TEST_F(Picture, EmissionBrightensASolidAndASheenSweepsOverItOnlyWhileItIsOn)
{
    const Ref<Material> door = Put(BuiltInShape::Quad, kRed, {0, 0, 10}, {20, 20, 1})->OwnMaterial();
    door->SetColor(Material::kEmission, {0, 0.25f, 0, 1});
    const auto brightPlace = [&] {
        stage.Run(0.2);
        const std::span<const Pixel> row = Display::TakePicture()->Pixels().first(50);
        return std::ranges::find_if(row, [](Pixel pixel) { return pixel.b > 100; }) - row.begin();
    };

    Expect({{"the door", 50, 50, {1, 0.25f, 0, 1}}});
    EXPECT_EQ(brightPlace(), 50);
    door->SetFloat(Material::kSheen, 1);
    const auto first = brightPlace();
    EXPECT_LT(first, 50);
    EXPECT_NE(brightPlace(), first);
}

} // namespace
} // namespace engine
