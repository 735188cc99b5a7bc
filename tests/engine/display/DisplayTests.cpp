#include "engine/base/Files.h"
#include "engine/base/TemporaryFolder.h"
#include "engine/render/Capture.h"
#include "engine/render/Particles.h"
#include "engine/render/Shader.h"
#include "engine/ui/TextureImage.h"
#include "tests/engine/display/Picture.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using namespace Colors;

TEST_F(Picture, ShowsTheNearestSolidAtEachPixelOfAGroundThatReachesBehindTheCamera)
{
    Put(BuiltInShape::Sphere, kWhite, {0, -2, 7}, {1, 1, 1});
    Put(BuiltInShape::Cube, kRed, {0, -2, 10}, {4, 4, 4});
    Put(BuiltInShape::Cube, kGreen, {0, -2.5f, 0}, {1000, 1, 1000});
    Put(BuiltInShape::Capsule, kYellow, {2.5f, 0, 13}, {2, 2, 2});
    Put(BuiltInShape::Cube, kWhite, {0, 0, -5}, {3, 3, 3});
    Put(BuiltInShape::Cube, kWhite, {0, 1500, 2000}, {500, 500, 500});

    Expect({
        {"the sky", 50, 87, kBlue},
        {"the ground at the camera's feet", 0, 0, kGreen},
        {"the ground before the sunken half of the box", 50, 28, kGreen},
        {"the box", 41, 44, kRed},
        {"the ball before the box", 50, 38, kWhite},
        {"the box before the capsule", 59, 47, kRed},
        {"the capsule above the box", 59, 53, kYellow},
    });
}

TEST_F(Picture, BlendsFromFarToNearWithoutSeamsAndBehindSolids)
{
    camera->clearColor = kBlack;
    Put(BuiltInShape::Quad, kRed.WithAlpha(0.5f), {0, 0, 5}, {10, 10, 1});
    Put(BuiltInShape::Quad, kGreen.WithAlpha(0.5f), {0, 0, 10}, {20, 20, 1});
    Put(BuiltInShape::Quad, kWhite, {-3, 3, 4}, {1, 1, 1});
    Put(BuiltInShape::Quad, kBlue, {3, 0, 4}, {1, 1, 1}, "Additive");

    Expect({
        {"both panes", 20, 60, {0.5f, 0.25f, 0, 1}},
        {"their diagonal", 30, 30, {0.5f, 0.25f, 0, 1}},
        {"the solid before them", 12, 88, kWhite},
        {"the glow", 88, 50, {0.5f, 0.25f, 1, 1}},
    });
}

TEST_F(Picture, LightsTheSidesThatFaceALightAlsoOnAMirroredShape)
{
    Make(R"({"rotation": [90, 0, 0], "Light": {"color": "#FF0000", "intensity": 0.8, "shade": "#0000FF"}})");
    Put(BuiltInShape::Cube, kWhite, {0, -5, 10}, {-4, 4, 4}, "Lit");

    Expect({{"the top", 50, 34, {0.8f, 0, 0, 1}}, {"the front, mostly in shade", 50, 20, {0.16f, 0, 0.8f, 1}}});
}

TEST_F(Picture, ShowsSpritesAndLinesAndOnlyWhatIsOnAndInTheCamerasLayers)
{
    camera->layerMask = ~(1 << 5);
    Make(R"({"children": [
        {"position": [0, 0, 10], "scale": [50, 2, 1], "SpriteRenderer": {"sprite": "Sprite:Upper", "color": "#FF0000"}},
        {"LineRenderer": {"points": [[-8, 8, 10], [8, 8, 10]], "startWidth": 1, "endWidth": 1}}]})");
    Put(BuiltInShape::Cube, kWhite, {0, 0, 5}, {9, 9, 1})->Owner()->layer = 5;
    Put(BuiltInShape::Cube, kWhite, {0, 0, 5}, {9, 9, 1})->SetEnabled(false);
    Put(BuiltInShape::Cube, kWhite, {0, 0, 5}, {9, 9, 1})->SetMesh(nullptr);

    Expect(
        {{"the sprite's upper half", 50, 60, kRed}, {"its clear half", 50, 40, kBlue}, {"the line", 20, 90, kWhite}});
}

TEST_F(Picture, ALaterCameraThatClearsOnlyDepthDrawsOverAnEarlierOne)
{
    Put(BuiltInShape::Quad, kRed, {0, 0, 2}, {2, 2, 1});
    Put(BuiltInShape::Quad, kGreen, {0, 0, 50}, {10, 10, 1})->Owner()->layer = 1;
    Make(R"({"Camera": {"order": 1, "clearing": "DepthOnly", "layerMask": 2, "flatSize": 50}})");

    Expect({{"the later camera's", 50, 50, kGreen}, {"the earlier one's", 35, 50, kRed}, {"the sky", 5, 5, kBlue}});
}

TEST_F(Picture, AGreyImageEffectTakesTheColourOfTheViewButNotOfTheOverlays)
{
    struct Greying : Component, CameraObserver {
        Ref<Material> OnAfterImage() override { return grey; }
        Ref<Material> grey = CreateAsset<Material>("Grey");
    };
    const Ref<Greying> effect = camera->Owner()->AddComponent<Greying>();
    Make(R"({"Canvas": {}, "children": [
        {"size": 10, "Graphic": {"color": "#FF0000FF"}}]})");

    Expect({{"the sky", 10, 10, {0.207f, 0.197f, 0.376f, 1}}, {"the overlay", 50, 50, kRed}});
    effect->SetEnabled(false);
    Expect({{"the sky without the effect", 10, 10, kBlue}});
}

TEST_F(Picture, ClipsMasksAndGreysTheGraphicsOfACanvas)
{
    Make(R"({"Canvas": {}, "children": [
        {"size": 20, "offset": [-25, 25], "RectClip": {},
         "children": [{"Graphic": {"color": "#FF0000"}}]},
        {"size": 40, "offset": [25, 25],
         "Image": {"sprite": "Sprite:Upper"}, "StencilMask": {"showGraphic": false},
         "children": [{"rotation": [0, 0, 90], "size": 40,
                       "Image": {"sprite": "Sprite:Upper"}, "StencilMask": {"showGraphic": false},
                       "children": [{"Graphic": {"color": "#00FF00"}}]}]},
        {"size": 20, "offset": [-25, -25],
         "Image": {"sprite": "Sprite:Upper", "color": "#FF0000", "material": "Material:Grey"}},
        {"size": 20, "offset": [25, -25],
         "CanvasGroup": {"alpha": 0.5}, "Graphic": {"color": "#FF0000"}}]})");

    Expect({
        {"inside the clip", 15, 65, kRed},
        {"left of it", 14, 65, kBlue},
        {"below it", 15, 64, kBlue},
        {"inside both masks", 65, 85, kGreen},
        {"inside the outer one only", 85, 85, kBlue},
        {"inside the inner one only", 65, 65, kBlue},
        {"the greyed image", 25, 30, {0.34f, 0.33f, 0.49f, 1}},
        {"its clear half", 25, 20, kBlue},
        {"the faded group", 75, 25, {0.5f, 0, 0.5f, 1}},
    });
}

TEST_F(Picture, ShowsAnImageAtAnyTurnAndSize)
{
    Screen::SetResolution(400, 400);
    const Ref<Transform> image = Make(R"({"Canvas": {}, "children": [
        {"Image": {"sprite": "Sprite:Upper"}}]})")
                                     ->Child(0)
                                     ->GetTransform();

    const struct {
        const char* what;
        float degrees;
        Vector3 scale;
        Vector2 towardsWhite;
    } cases[] = {
        {"a quarter turn", 90, {2, 2, 1}, {-50, 0}},
        {"a half turn", 180, {2, 2, 1}, {0, -50}},
        {"flipped", 0, {2, -2, 1}, {0, -50}},
        {"far larger than the screen", 0, {1000, 20, 1}, {0, 150}},
        {"large and slanted", 45, {30, 30, 1}, {-150, 150}},
    };
    for (const auto& [what, degrees, scale, towardsWhite] : cases) {
        image->SetLocalEulerAngles({0, 0, degrees});
        image->SetLocalScale(scale);
        const int x = static_cast<int>(towardsWhite.x);
        const int y = static_cast<int>(towardsWhite.y);
        Expect({{what, 200 + x, 200 + y, kWhite}, {what, 200 - x, 200 - y, kBlue}});
    }
}

TEST_F(Picture, PutsParticlesOfACanvasBetweenTheirNeighbours)
{
    Make(R"({"Canvas": {}, "children": [
        {"Graphic": {"color": "#00FF00"}},
        {"size": 0,
         "Particles": {"playOnEnable": true, "burst": 1, "size": 80, "speed": 0, "startColor": "#FF0000"}},
        {"size": 10, "Graphic": {}}]})");

    Expect({{"the panel behind", 3, 3, kGreen}, {"the speck", 62, 50, kRed}, {"the icon in front", 50, 50, kWhite}});
}

TEST_F(Picture, KeepsParticlesInsideTheMasksAroundThem)
{
    const Ref<SceneObject> canvas = Make(R"({"Canvas": {}, "children": [
        {"size": 40, "RectClip": {}, "children": [
            {"size": 0, "Particles": {"playOnEnable": true, "burst": 1, "size": 80, "speed": 0, "startColor": "#FF0000"}}]}]})");
    Expect({{"inside", 62, 50, kRed}, {"outside", 76, 50, kBlue}});

    canvas->Child(0)->GetTransform()->SetLocalEulerAngles({0, 0, 45});
    Expect({{"inside the turned clip", 62, 50, kRed}});
}

TEST_F(Picture, ShowsACamerasTargetInAnImageWithTheCanvasThatItSees)
{
    const Ref<SceneObject> screen = Make(R"({"children": [
        {"id": "eye", "Camera": {"fieldOfView": 90, "clearColor": "#00000000"}},
        {"Canvas": {"mode": "Camera", "camera": "#eye"}, "children": [
            {"at": [0, 0, 1, 0.25], "Graphic": {}}]},
        {"Canvas": {}, "children": [{"size": 40, "TextureImage": {}}]}]})");
    const Ref<Texture> target = CreateAsset<Texture>(40, 40);
    screen->GetComponentInChildren<Camera>()->target = target;
    screen->GetComponentInChildren<TextureImage>()->SetTexture(target);
    camera->layerMask = 0;
    Put(BuiltInShape::Quad, kRed, {0, 5, 10}, {20, 10, 1});

    Expect({{"the scene", 50, 60, kRed},
            {"its clear sky", 50, 45, kBlue},
            {"its canvas", 50, 33, kWhite},
            {"beside", 50, 80, kBlue}});
}

TEST_F(Picture, ACaptureCoversTheScreenForOneFrameOrStandsAsABackdrop)
{
    const Ref<MeshRenderer> wall = Put(BuiltInShape::Quad, kRed, {0, 5, 10}, {20, 10, 1});
    const Ref<Texture> captured = CreateAsset<Texture>(50, 50);
    Capture::WholeScreen(*captured);
    wall->color = kGreen;

    Capture::ShowOverScreen(captured);
    EXPECT_EQ(Display::TakePicture()->PixelAt(50, 75), kRed);
    Expect({{"the next frame", 50, 75, kGreen}});

    Shader::Define("Still", {.backdrop = "_Still"});
    GlobalShaderValues().SetTexture("_Still", captured);
    wall->OwnMaterial()->shader = "Still";
    camera->clearColor = kBlack;
    Expect({{"the upper half", 50, 75, kRed}, {"the lower half", 50, 25, kBlue}});
}

TEST_F(Picture, StaysWhileThereIsNothingToDraw)
{
    const Ref<MeshRenderer> wall = Put(BuiltInShape::Quad, kRed, {0, 5, 10}, {20, 10, 1});
    Expect({{"the wall", 50, 75, kRed}});
    wall->Owner()->SetActive(false);
    camera->Owner()->SetActive(false);
    Expect({{"where it was", 50, 75, kRed}});
    Make(R"({"Canvas": {}, "children": [{"size": 10, "Graphic": {"color": "#FFFFFF"}}]})");
    Expect({{"what comes next", 50, 50, kWhite}, {"beside it", 50, 75, kBlack}});
}

TEST_F(Picture, WhatIsMissingOrBrokenGetsAStandInAndOneLine)
{
    stage.WriteContent("resources/Logo.asset", R"({"class": "Sprite"})");
    stage.WriteContent("resources/Torn.asset",
                       R"({"class": "Mesh", "positions": [[0, 0, 5]], "parts": [[0, 7, 9, 0]]})");
    Make(R"({"name": "Field", "children": [
        {"name": "Bat", "position": [0, 0, 5], "MeshRenderer": {"color": "#000000", "materials": ["Material:Toon"]}},
        {"MeshRenderer": {"mesh": "Mesh:Torn"}},
        {"Canvas": {}, "children": [
            {"size": 10, "offset": [30, 30], "Image": {"sprite": "Sprite:Logo"}}]}]})");
    Put(BuiltInShape::Cube, kWhite, {0, 0, 5}, {INFINITY, NAN, 0}, "Lit");

    for (int frame = 0; frame < 2; ++frame)
        Expect({{"the cube", 50, 50, kBlack}, {"the plain image", 80, 80, kWhite}});

    std::vector<std::string> lines;
    for (const LogEntry& entry : stage.LogEntries())
        lines.push_back(entry.text);
    EXPECT_THAT(lines, testing::UnorderedElementsAre("Drawing a stand-in for the mesh of 'Field/Bat'",
                                                     "Drawing a stand-in for the shader 'Toon'",
                                                     "Drawing a stand-in for the picture 'Logo'"));
}

TEST_F(Picture, IsSavedAsAPngOfTheScreensSize)
{
    const TemporaryFolder folder;
    Put(BuiltInShape::Quad, kRed, {0, 5, 10}, {20, 10, 1});

    Display::SavePicture(folder / "frame.png");

    const Ref<Texture> saved = Pictures::Decode(Files::ReadBytes(folder / "frame.png"));
    EXPECT_EQ(saved->Size(), Screen::Size());
    EXPECT_EQ(saved->PixelAt(50, 75), kRed);
    EXPECT_THROW(Display::SavePicture(folder / "frame.png" / "inside.png"), FileError);
}

} // namespace
} // namespace engine
