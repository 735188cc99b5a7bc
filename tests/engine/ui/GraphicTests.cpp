#include "engine/device/Screen.h"
#include "engine/render/Material.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "tests/engine/ui/Screens.h"
#include "tests/support/Stage.h"

namespace engine {
namespace {

struct OwnGraphic : Graphic {
    void BuildMesh(VertexList& mesh) override
    {
        rebuilt += "mesh ";
        Graphic::BuildMesh(mesh);
        mesh.vertices[0].uv2 = {1, 2, 3, 4};
    }

    void RebuildMaterial() override { rebuilt += "material "; }

    std::string rebuilt;
};

struct GraphicTest : testing::Test {
    Stage stage;
    Ref<SceneObject> canvas = OpenCanvas("{}");
    Ref<OwnGraphic> graphic = canvas->Child(0)->AddComponent<OwnGraphic>();
};

TEST_F(GraphicTest, OnlyWhatHasChangedIsRebuiltAndOnlyOnce)
{
    const Ref<RectTransform> rect = graphic->GetRectTransform();
    const std::pair<std::function<void()>, const char*> steps[] = {
        {[] {}, "material mesh "},
        {[] {}, ""},
        {[&] { graphic->SetColor(Colors::kWhite); }, ""},
        {[&] { graphic->SetColor(Colors::kRed), graphic->SetAlpha(0.5f); }, "mesh "},
        {[&] { graphic->SetMaterial(CreateAsset<Material>()); }, "material "},
        {[&] { rect->SetAnchoredPosition({5, 5}), rect->SetLocalScale({2, 2, 2}); }, ""},
        {[&] { rect->SetSizeDelta({5, 5}); }, "mesh "},
        {[&] { graphic->SetAlpha(1), canvas->SetActive(false); }, ""},
        {[&] { canvas->SetActive(true); }, "material mesh "},
    };
    for (const auto& step : steps) {
        step.first();
        stage.Frame();
        EXPECT_EQ(std::exchange(graphic->rebuilt, ""), step.second) << "step " << &step - steps;
    }
}

TEST_F(GraphicTest, ExtraChannelsPassOnlyWhenTheCanvasHasThem)
{
    stage.Frame();
    EXPECT_EQ(graphic->Vertices().vertices[0].uv2, Vector4{});
    graphic->GetCanvas()->SetExtraChannels(true);
    stage.Frame();
    EXPECT_EQ(graphic->Vertices().vertices[0].uv2, (Vector4{1, 2, 3, 4}));
}

TEST_F(GraphicTest, ThePixelRectangleIsRoundedToThePixelsOfTheScreen)
{
    graphic->GetRectTransform()->SetSizeDelta({10.6f, 20.2f});
    EXPECT_EQ(graphic->PixelRect(), (Rect{{-5, -10}, {11, 20}}));
    Screen::SetResolution(2160, 3840);
    stage.Frame();
    EXPECT_EQ(graphic->PixelRect(), (Rect{{-5.5f, -10}, {10.5f, 20}}));
}

} // namespace
} // namespace engine
