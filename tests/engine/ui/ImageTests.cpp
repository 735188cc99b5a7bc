#include "engine/render/Sprite.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/DrawList.h"
#include "engine/ui/Image.h"
#include "engine/ui/MeshEffect.h"
#include "engine/ui/TextureImage.h"
#include "tests/engine/ui/Screens.h"
#include "tests/support/Stage.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// An image that covers (0, 0) to (200, 100), with a sprite of 40 × 40 pixels.
struct ImageTest : testing::Test {
    ImageTest()
    {
        OpenCanvas(R"({"name": "Image", "size": [200, 100], "offset": [100, 50], "pivot": [0, 0], "Image": {}})");
        image = At<Image>("Image");
        image->SetSprite(sprite);
    }

    std::vector<Rect> Quads(bool uv = false)
    {
        stage.Frame();
        const auto point = [&](size_t i) {
            const Vertex& vertex = image->Vertices().vertices[i];
            return uv ? Vector2{vertex.uv.x, vertex.uv.y} : vertex.position.XY();
        };
        std::vector<Rect> quads;
        for (size_t i = 0; i < image->Vertices().vertices.size(); i += 4) {
            EXPECT_EQ(point(i + 1), (Vector2{point(i).x, point(i + 2).y}));
            quads.push_back(Rect::FromMinMax(point(i), point(i + 2)));
        }
        return quads;
    }

    bool Covers(Vector2 point) const
    {
        const VertexList& mesh = image->Vertices();
        for (size_t i = 0; i < mesh.indices.size(); i += 3) {
            const auto corner = [&](size_t k) { return mesh.vertices[mesh.indices[i + k % 3]].position.XY(); };
            const auto side = [&](size_t k) { return Cross(corner(k + 1) - corner(k), point - corner(k)) > 0; };
            if (side(0) == side(1) && side(1) == side(2))
                return true;
        }
        return false;
    }

    Stage stage;
    Ref<Sprite> sprite = CreateAsset<Sprite>(CreateAsset<Texture>(40, 40));
    Ref<Image> image;
};

TEST_F(ImageTest, SlicesRunColumnByColumnFromTheBottomLeft)
{
    sprite->border = {10, 5, 20, 15};
    image->SetType(ImageType::Sliced);
    std::vector<Rect> cells{{{0, 0}, {10, 5}},   {{0, 5}, {10, 80}},   {{0, 85}, {10, 15}},
                            {{10, 0}, {170, 5}}, {{10, 5}, {170, 80}}, {{10, 85}, {170, 15}},
                            {{180, 0}, {20, 5}}, {{180, 5}, {20, 80}}, {{180, 85}, {20, 15}}};
    EXPECT_EQ(Quads(), cells);
    EXPECT_EQ(Quads(true)[4], (Rect{{0.25f, 0.125f}, {0.25f, 0.5f}}));

    image->SetFillCenter(false);
    cells.erase(cells.begin() + 4);
    EXPECT_EQ(Quads(), cells);
}

TEST_F(ImageTest, BordersFollowThePixelsPerUnitAndShrinkToFit)
{
    sprite->border = {10, 0, 20, 0};
    sprite->pixelsPerUnit = 50;
    image->SetType(ImageType::Sliced);
    EXPECT_EQ(Quads().back(), (Rect{{160, 100}, {40, 0}}));
    image->GetRectTransform()->SetSizeDelta({15, 100});
    ASSERT_EQ(Quads().size(), 9u);
    EXPECT_EQ(Quads().back(), (Rect{{5, 100}, {10, 0}}));
}

TEST_F(ImageTest, TilesRepeatFromTheBottomLeftAndTheLastIsCut)
{
    image->SetType(ImageType::Tiled);
    ASSERT_EQ(Quads().size(), 15u);
    EXPECT_EQ(Quads().back(), (Rect{{160, 80}, {40, 20}}));
    EXPECT_EQ(Quads(true).back(), (Rect{{0, 0}, {1, 0.5f}}));
}

TEST_F(ImageTest, KeepsItsAspectAboutThePivotAndLeavesThePaddingFree)
{
    sprite->padding = {10, 0, 0, 10};
    image->SetKeepAspect(true);
    image->GetRectTransform()->SetPivot({1, 0});
    EXPECT_THAT(Quads(), ElementsAre(Rect{{-80, 0}, {80, 80}}));
}

TEST_F(ImageTest, FillsFromItsOrigin)
{
    // Clockwise from just right of the top.
    const Vector2 probes[] = {{120, 90}, {190, 60}, {190, 40}, {120, 10}, {80, 10}, {10, 40}, {10, 60}, {80, 90}};
    const struct {
        FillMethod method;
        int origin;
        bool clockwise;
        float amount;
        std::string covered;
    } cases[] = {
        {FillMethod::Radial360, 2, true, 0, "........"},       {FillMethod::Radial360, 2, true, 0.375f, "xxx....."},
        {FillMethod::Radial360, 2, false, 0.125f, ".......x"}, {FillMethod::Radial360, 0, true, 0.3f, "....xxx."},
        {FillMethod::Radial360, 1, false, 0.5f, "xx....xx"},   {FillMethod::Radial360, 3, true, 7, "xxxxxxxx"},
        {FillMethod::Radial180, 0, true, 0.5f, "....xxxx"},    {FillMethod::Radial180, 1, false, 0.5f, "..xxxx.."},
        {FillMethod::Radial90, 0, true, 0.5f, "x....xxx"},     {FillMethod::Radial90, 2, true, 0.5f, ".xxxx..."},
        {FillMethod::Horizontal, 0, true, 0.25f, ".....xx."},  {FillMethod::Vertical, 1, true, 0.25f, "x......x"},
    };
    image->SetType(ImageType::Filled);
    for (const auto& c : cases) {
        image->SetFillMethod(c.method);
        image->SetFillOrigin(c.origin);
        image->SetFillClockwise(c.clockwise);
        image->SetFillAmount(c.amount);
        stage.Frame();
        std::string covered;
        for (const Vector2 probe : probes)
            covered += Covers(probe) ? 'x' : '.';
        EXPECT_EQ(covered, c.covered) << "case " << &c - cases;
    }
}

TEST_F(ImageTest, TheOverrideShowsAndWithoutASpriteNothingIsDrawnButTouchesAreTaken)
{
    const Ref<Sprite> other = CreateAsset<Sprite>(CreateAsset<Texture>(8, 8));
    image->SetOverrideSprite(other);
    stage.Frame();
    EXPECT_EQ(CollectDrawList().at(0).texture, other->texture);

    image->SetOverrideSprite(nullptr);
    stage.Frame();
    EXPECT_EQ(CollectDrawList().at(0).texture, sprite->texture);

    sprite->DestroyNow();
    EXPECT_THAT(CollectDrawList(), IsEmpty());
    EXPECT_THAT(GraphicsAt({600, 1000}), ElementsAre(image));
}

TEST_F(ImageTest, AFlipEffectChangesTheFinishedMeshWhileItIsEnabled)
{
    image->SetType(ImageType::Filled);
    image->SetFillMethod(FillMethod::Vertical);
    image->SetFillAmount(0.25f);
    const Ref<FlipEffect> flip = image->Owner()->AddComponent<FlipEffect>();
    stage.Frame();
    flip->SetFlips(Axis::Vertical, true);
    EXPECT_THAT(Quads(), ElementsAre(Rect{{0, 100}, {200, -25}}));
    flip->SetEnabled(false);
    EXPECT_THAT(Quads(), ElementsAre(Rect{{0, 0}, {200, 25}}));
}

TEST_F(ImageTest, ATextureImageShowsItsPartOnceItHasATexture)
{
    image->SetEnabled(false);
    const Ref<TextureImage> picture = image->Owner()->AddComponent<TextureImage>();
    picture->SetUvRect({{0.5f, 0}, {0.25f, 1}});
    stage.Frame();
    EXPECT_THAT(CollectDrawList(), IsEmpty());
    picture->SetTexture(sprite->texture);
    EXPECT_EQ(CollectDrawList().at(0).vertices[2].uv, (Vector4{0.75f, 1}));
}

TEST_F(ImageTest, AFillOfNothingOutOfNothingIsEmpty)
{
    image->SetType(ImageType::Filled);
    image->SetFillAmount(std::numeric_limits<float>::quiet_NaN());
    EXPECT_EQ(image->FillAmount(), 0);
    EXPECT_THAT(Quads(), IsEmpty());
}

TEST_F(ImageTest, WaitsForATextureThatComesLateAndThenShowsItsPartOfIt)
{
    const Ref<Sprite> late = CreateAsset<Sprite>();
    late->area = {{0, 0}, {10, 10}};
    image->SetSprite(late);
    stage.Frame();
    image->SetColor(Colors::kRed);
    stage.Frame();
    EXPECT_THAT(Image::WaitingForTexture(), ElementsAre(image));

    late->texture = CreateAsset<Texture>(20, 40);
    EXPECT_THAT(Quads(true), ElementsAre(Rect{{0, 0}, {0.5f, 0.25f}}));
    EXPECT_THAT(Image::WaitingForTexture(), IsEmpty());
}

} // namespace
} // namespace engine
