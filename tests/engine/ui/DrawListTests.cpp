#include "engine/render/Texture.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/DrawList.h"
#include "engine/ui/Graphic.h"
#include "tests/engine/ui/Screens.h"
#include "tests/support/Stage.h"

namespace engine {
namespace {

std::string DrawnNames()
{
    std::string names;
    for (const DrawItem& item : CollectDrawList())
        names += item.graphic->Name();
    return names;
}

TEST(DrawList, RunsBySortOrderThenInTreeOrder)
{
    Stage stage;
    OpenCanvas(R"(
        {"name": "A", "Canvas": {"sortOrder": 2}, "Graphic": {}, "children": [
            {"name": "B", "Canvas": {}, "Graphic": {}},
            {"name": "C", "Canvas": {"sortOrder": -1}, "Graphic": {}}]},
        {"name": "D", "Graphic": {}},
        {"name": "E", "Graphic": {"enabled": false}, "children": [
            {"name": "F", "Graphic": {}},
            {"name": "G", "TouchArea": {}},
            {"name": "H", "active": false, "Graphic": {}}]})");
    stage.Frame();
    EXPECT_EQ(DrawnNames(), "CDFAB");
    Scenes::FindObject("D")->MoveToLast();
    EXPECT_EQ(DrawnNames(), "CFDAB");
    At<Canvas>("A")->SetEnabled(false);
    EXPECT_EQ(DrawnNames(), "FD");
}

TEST(DrawList, ItemsCarryTheirGroupsClipsAndMasks)
{
    Stage stage;
    OpenCanvas(R"({"RectClip": {}, "CanvasGroup": {"alpha": 0.5}, "children": [
        {"name": "M", "offset": [60, 0],
         "Graphic": {}, "StencilMask": {"showGraphic": false}, "children": [
            {"name": "A", "Graphic": {}, "CanvasGroup": {"alpha": 0.5}},
            {"name": "B", "Graphic": {}, "Canvas": {"sortOrder": 1}}]}]})");
    stage.Frame();
    ASSERT_EQ(DrawnNames(), "MAB");
    const std::vector<DrawItem> items = CollectDrawList();

    EXPECT_FALSE(items[0].visible);
    EXPECT_EQ(items[0].clip, (Rect{{490, 910}, {100, 100}}));
    EXPECT_EQ(items[0].mask, std::nullopt);

    EXPECT_TRUE(items[1].visible);
    EXPECT_EQ(items[1].clip, (Rect{{550, 910}, {40, 100}}));
    EXPECT_EQ(items[1].mask, 0u);
    EXPECT_EQ(items[1].tint.a, 0.25f);
    EXPECT_EQ(items[1].localToWorld.Point(items[1].vertices[0].position), (Vector3{550, 910, 0}));

    EXPECT_EQ(items[2].clip, std::nullopt);
    EXPECT_EQ(items[2].tint.a, 0.5f);
}

TEST(DrawList, AGraphicGivesOneItemForEachTexture)
{
    struct TwoTextures : Graphic {
        void BuildMesh(VertexList& mesh) override
        {
            Graphic::BuildMesh(mesh);
            mesh.UseTexture(nullptr);
            mesh.UseTexture(second);
            Graphic::BuildMesh(mesh);
        }
        Ref<Texture> second = CreateAsset<Texture>();
    };
    Stage stage;
    const Ref<TwoTextures> graphic = OpenCanvas("")->AddComponent<TwoTextures>();
    stage.Frame();
    const std::vector<DrawItem> items = CollectDrawList();
    ASSERT_EQ(items.size(), 2u);
    EXPECT_FALSE(items[0].texture);
    EXPECT_EQ(items[1].texture, graphic->second);
    EXPECT_EQ(std::vector(items[1].indices.begin(), items[1].indices.end()), (std::vector<uint32_t>{4, 5, 6, 6, 7, 4}));
}

TEST(DrawList, HitsFollowTurnAndScaleAndSkipWhatIsDying)
{
    Stage stage;
    OpenCanvas(R"({"name": "Bar", "rotation": [0, 0, 45], "size": [400, 20], "TouchArea": {}})");
    EXPECT_EQ(GraphicsAt({640, 1060}).size(), 1u);
    EXPECT_EQ(GraphicsAt({640, 960}).size(), 0u);

    const Ref<Transform> bar = At<Transform>("Bar");
    bar->SetLocalScale({0, 0, 0});
    EXPECT_EQ(GraphicsAt({540, 960}).size(), 0u);
    bar->SetLocalScale({1, 1, 0});
    EXPECT_EQ(GraphicsAt({540, 960}).size(), 1u);
    bar->Owner()->Destroy();
    EXPECT_EQ(GraphicsAt({540, 960}).size(), 0u);
}

} // namespace
} // namespace engine
