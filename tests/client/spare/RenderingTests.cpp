#include "client/common/rendering/OutlineWidthSetter.h"
#include "client/spare/CameraEffects.h"
#include "client/spare/DelayedDisplay.h"
#include "client/spare/RenderStatsLabel.h"
#include "client/spare/ScreenshotCapture.h"
#include "engine/assets/Templates.h"
#include "engine/device/Quality.h"
#include "engine/device/Screen.h"
#include "engine/render/Capture.h"
#include "engine/render/Painter.h"
#include "engine/text/Text.h"
#include "tests/support/Stage.h"

#include <gtest/gtest.h>

namespace {

// Stamps each picture of the screen with the number of its frame.
struct FramePainter : Painter {
    void DrawScreen(Texture& texture) override
    {
        texture.EditPixels()[0].r = static_cast<uint8_t>(Clock::FrameCount());
    }
};

TEST(CameraEffects, FogThinsWithTheCamerasHeightAndSetsNothingWhileOff)
{
    Stage stage;
    const Ref<ExponentialFog> fog = stage.Add<Camera>()->Owner()->AddComponent<ExponentialFog>();
    const ShaderValues& values = GlobalShaderValues();
    fog->UseExponentialFog = false;
    stage.Frame();
    EXPECT_FALSE(values.HasKeyword("USE_FOG"));
    EXPECT_FALSE(values.Has("uExponentialFogParams"));

    fog->UseExponentialFog = true;
    fog->GetTransform()->SetPosition({0, 3, 0});
    fog->MinOpacity = 0.25f;
    fog->DistanceFogFalloff = 0;
    fog->DirectionalInscatteringDistanceFalloff = 4;
    fog->DirectionalInscatteringSourceRadius = 5000;
    stage.Frame();
    EXPECT_TRUE(values.HasKeyword("USE_FOG"));
    EXPECT_EQ(values.GetVector("uExponentialFogParams"), (Vector4{0.002f / 4, 1, 1, 0.002f}));
    EXPECT_EQ(values.GetVector("uExponentialFogColorOpacity").w, 0.75f);
    EXPECT_EQ(values.GetVector("uDirectionalInscatteringColorRadius").w, 1000);
    EXPECT_EQ(values.GetVector("uDirectionalInscatteringStartFalloffAndInscatterFalloff"),
              (Vector4{1, 0.25f, 10000, 0}));
}

TEST(CameraEffects, TheImagePassesThroughThePostMaterialOnlyWithColorGrading)
{
    Stage stage;
    const Ref<Camera> camera = stage.Add<Camera>();
    const Ref<VantorFastPostProcess> post = camera->Owner()->AddComponent<VantorFastPostProcess>();
    camera->Owner()->AddComponent<OutlineWidthSetter>();
    stage.Frame();
    const Ref<Material> material = camera->ImageEffects().at(0);
    EXPECT_EQ(material->shader, "Hidden/FastPost");
    EXPECT_EQ(GlobalShaderValues().GetFloat("_OutlinePixelWidth"), 4);

    post->vignetteMin = 0.7f;
    stage.Frame();
    EXPECT_EQ(material->GetFloat("_VinMin"), 0.7f);

    post->useColorGrading = false;
    stage.Frame();
    EXPECT_TRUE(camera->ImageEffects().empty());
}

TEST(CameraEffects, ATargetIsSizedAfterTheScreenUnlessItIsInUse)
{
    const std::tuple<bool, bool, Vector2> cases[] = {
        {false, false, {960, 540}}, {true, false, {270, 540}}, {false, true, {64, 128}}};
    for (const auto& [keepShape, inUse, expected] : cases) {
        Stage stage;
        Screen::SetResolution(1920, 1080);
        const Ref<Camera> camera = stage.Add<Camera>();
        camera->target = CreateAsset<Texture>(64, 128);
        if (inUse)
            camera->Render();
        const Ref<RenderTargetScaler> scaler = camera->Owner()->AddComponent<RenderTargetScaler>();
        scaler->rtScale = 0.5f;
        scaler->maintainAspectRatio = keepShape;
        stage.Frame();
        EXPECT_EQ(camera->target->Size(), expected);
    }
}

TEST(RenderStatsLabel, ShowsTheMeanOfTheLastFramesAtItsOwnRate)
{
    Stage stage;
    const Ref<Text> text = SceneObject::Create("Stats", {}, TransformKind::Rect)->AddComponent<Text>();
    text->Owner()->AddComponent<RenderStatsLabel>();
    stage.Run(0.1);
    EXPECT_EQ(text->GetText(), "");
    stage.Run(1);
    EXPECT_EQ(text->GetText(), "60.00 fps / 16.67 ms");
}

TEST(ScreenshotCapture, CapturesOnceForEachRequestAndNeverItsOwnPlane)
{
    Stage stage;
    const Ref<SceneObject> root = Instantiate(Templates::Parse(R"({"children": [
        {"id": "scene", "Camera": {"clearColor": "#FF0000"}},
        {"Camera": {}, "ScreenshotCapture": {"Camera3D": "#scene"}}]})"));
    const Ref<ScreenshotCapture> still = root->GetComponentInChildren<ScreenshotCapture>();
    int pictures = 0;
    Camera::OnBeforeCull().Add([&](Ref<Camera> camera) {
        if (camera == still->Camera3D && !still->ScreenshotPlane->IsActiveSelf())
            ++pictures;
    });

    stage.Frame(3);
    const Ref<Texture> picture = still->SSTex;
    EXPECT_EQ(pictures, 1);
    EXPECT_EQ(picture->PixelAt(5, 5), Colors::kRed);
    EXPECT_EQ(GlobalShaderValues().GetTexture("_ScreenshotTex"), picture);

    still->capture = true;
    stage.Frame(3);
    EXPECT_EQ(pictures, 2);
    EXPECT_EQ(still->SSTex, picture);
    EXPECT_EQ(still->Owner()->ChildCount(), 1);
    EXPECT_TRUE(still->ScreenshotPlane->IsActiveSelf());

    root->Destroy();
    stage.Frame(2);
    EXPECT_FALSE(picture);
}

TEST(DelayedDisplay, ShowsThePictureFromBeforeItsDelay)
{
    const std::tuple<std::optional<int>, int, int> cases[] = {{60, 12, 6}, {std::nullopt, 1, 0}, {-1, 1, 0}};
    for (const auto& [frameRate, slots, framesLate] : cases) {
        FramePainter painter;
        Stage stage;
        Painter::Install(painter);
        Screen::SetResolution(2, 2);
        Quality::Current().targetFrameRate = frameRate;
        const Ref<DelayedDisplay> display =
            Instantiate(Templates::Parse(R"({"DelayedDisplay": {"delayMin": 0.09}})"))->GetComponent<DelayedDisplay>();
        EXPECT_EQ(display->BufferSize(), slots);

        for (int frame = 1; frame <= 30; ++frame) {
            stage.Frame();
            EXPECT_EQ(Capture::ShownOverScreen()->Pixels()[0].r, std::max(1, frame - framesLate)) << frame;
        }
    }
}

} // namespace
