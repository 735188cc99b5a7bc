/*
 * Shows a vector image on a canvas and checks which textures it is drawn from and where its
 * corners land. Show builds the canvas and runs frames; CollectDrawList then yields the items, the
 * last of which is the image. Texture sizes are compared with the pixels covered, at rest, in a
 * scaled window and during tweens.
 */
#include "engine/device/Screen.h"
#include "engine/render/RasterCache.h"
#include "engine/ui/DrawList.h"
#include "engine/ui/Image.h"
#include "tests/engine/ui/Screens.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

#include <set>

namespace engine {
namespace {

class VectorImageTest : public testing::Test {
protected:
    VectorImageTest()
    {
        stage.WriteContent("resources/plate.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 20"/>)");
        stage.WriteContent("resources/frames.recipes",
                           R"({"sprites": {"frame": {"layers": ["plate"], "border": [10, 5, 10, 5]}}})");
        // At this resolution a canvas unit is half a pixel, so the image's 200 units cover 100
        // pixels.
        Screen::SetResolution(540, 960);
    }

    Ref<RectTransform> Show(const std::string& image)
    {
        // The offset of 0.6 units is 0.3 pixels, which puts the left edge at 270 + 0.3 - 50 =
        // 220.3. The tests expect 220, so the image has to move onto whole pixels.
        const Ref<SceneObject> canvas =
            OpenCanvas(R"({"size": [200, 200], "offset": [0.6, 0], "Image": )" + image + "}");
        stage.Frame(2);
        return canvas->GetComponentInChildren<Image>()->GetRectTransform();
    }

    // The widths of the textures that it is drawn from in a second.
    std::set<int> WidthsWhile(const std::function<void(float)>& tween)
    {
        std::set<int> widths;
        // 61 frames take the tween from 0 to 1 inclusive, so its end state is drawn too.
        for (int frame = 0; frame <= 60; ++frame) {
            tween(static_cast<float>(frame) / 60);
            stage.Frame();
            widths.insert(CollectDrawList().back().texture->Width());
        }
        return widths;
    }

    Stage stage;
};

TEST_F(VectorImageTest, IsRasterisedAtItsFirstDrawingAndMeetsThePixelsOfTheScreen)
{
    // The plate is 40 by 20 units, or 20 by 10 pixels, so tiling 100 by 100 pixels takes 5 * 10 =
    // 50 quads.
    const std::tuple<const char*, Vector2, size_t> cases[] = {
        {R"({"sprite": "plate"})", {100, 100}, 1},
        {R"({"sprite": "plate", "keepAspect": true})", {100, 50}, 1},
        {R"({"sprite": "plate", "type": "Filled", "fillMethod": "Horizontal", "fillAmount": 0.3})", {100, 100}, 1},
        {R"({"sprite": "plate", "type": "Tiled"})", {20, 10}, 50},
        {R"({"sprite": "frame", "type": "Sliced"})", {20, 10}, 9},
    };
    for (const auto& [image, pixels, quads] : cases) {
        const size_t before = Service<RasterCache>().Bytes();
        Show(image);
        // Frames have run, yet the cache must not have grown before the draw list is collected.
        EXPECT_EQ(Service<RasterCache>().Bytes(), before) << image;

        const DrawItem item = CollectDrawList().back();
        EXPECT_EQ(item.texture->Size(), pixels) << image;
        EXPECT_EQ(item.vertices.size(), 4 * quads) << image;
        EXPECT_NEAR(item.localToWorld.Point(item.vertices[0].position).x, 220, 0.001) << image;
    }
    EXPECT_THAT(Image::WaitingForTexture(), testing::IsEmpty());
}

TEST_F(VectorImageTest, InASmallerWindowItMeetsTheRealPixels)
{
    Show(R"({"sprite": "plate"})");
    Screen::SetDensity(0.63f);

    // The texture needs 100 * 0.63 = 63 real pixels, and the edge at 220.3 * 0.63 = 138.8 is
    // rounded to 139.
    const DrawItem item = CollectDrawList().back();
    EXPECT_EQ(item.texture->Width(), 63);
    EXPECT_NEAR(item.localToWorld.Point(item.vertices[0].position).x * 0.63f, 139, 0.001);
}

TEST_F(VectorImageTest, ATweenNeedsFewTexturesAndEndsSharp)
{
    const Ref<RectTransform> rect = Show(R"({"sprite": "plate"})");
    const auto scale = [&](float factor) { rect->SetLocalScale({factor, factor, 1}); };

    EXPECT_THAT(WidthsWhile([&](float t) { scale(Lerp(0.8f, 1.1f, t)); }), testing::ElementsAre(100));
    EXPECT_THAT(WidthsWhile([&](float t) { scale(2 * t); }), testing::SizeIs(testing::Le(4)));
    EXPECT_EQ(CollectDrawList().back().texture->Width(), 200);

    scale(1);
    EXPECT_THAT(WidthsWhile([&](float t) { rect->SetSize(Axis::Horizontal, 200 + 400 * t); }),
                testing::SizeIs(testing::Le(7)));
    // One more frame at rest lets the texture reach the final 600 / 2 = 300 pixels.
    stage.Frame();
    EXPECT_EQ(CollectDrawList().back().texture->Width(), 300);
}

} // namespace
} // namespace engine
