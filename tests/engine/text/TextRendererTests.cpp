/*
 * Checks the surface, meaning geometry plus texture, that a TextRenderer builds for text placed in
 * the world. GetSurface is asked again after each change to the text, the box or the position, and
 * is given the camera's matrix where the resolution matters. The tests then measure the bounds,
 * count the texture's versions or sample its texels.
 */
#include "engine/core/Transform.h"
#include "engine/render/Camera.h"
#include "engine/text/TextRenderer.h"
#include "tests/support/Stage.h"

#include <gtest/gtest.h>

#include <set>

namespace engine {
namespace {

TEST(TextRenderer, FitsItsTextIntoTheBoxWidth)
{
    Stage stage;
    const Ref<TextRenderer> text = stage.Add<TextRenderer>();
    EXPECT_EQ(text->GetSurface({}).geometry, nullptr);

    text->SetText("HOMERUN");
    text->SetStyle({.size = 1, .overflow = TextOverflow::Shrink});
    EXPECT_NEAR(text->GetSurface({}).geometry->GetBounds().size.x, 5.1, 0.2);

    text->SetBoxWidth(3);
    const Bounds bounds = text->GetSurface({}).geometry->GetBounds();
    // The box is 3 wide; the drawn bounds stay slightly narrower and centred on the transform.
    EXPECT_NEAR(bounds.size.x, 2.9, 0.1);
    EXPECT_NEAR(bounds.center.x, 0, 0.05);
}

TEST(TextRenderer, IsAsFineAsItsCameraSeesItAndIsSeldomDrawnAnew)
{
    Stage stage;
    const Ref<Camera> camera = stage.Add<Camera>();
    camera->fieldOfView = 90;
    const Ref<TextRenderer> text = stage.Add<TextRenderer>();
    text->SetText("H");

    std::set<uint32_t> versions;
    // From 40 down to just above 5 the letter grows about eightfold on screen, in 140 small steps.
    for (float distance = 40; distance > 5; distance -= 0.25f) {
        text->GetTransform()->SetPosition({0, 0, distance});
        const Surface surface = text->GetSurface(camera->ViewToWorld());
        // At a field of view of 90 degrees the camera sees a height of twice the distance, so a
        // screen 1920 pixels high shows 1920 / (2 * distance) pixels per unit.
        const float onScreen = surface.geometry->GetBounds().size.y * 960 / distance;
        // Allows about 0.99 to 1.71 texels per pixel: hardly ever coarser than the screen, with a
        // margin that lets one texture serve many steps.
        EXPECT_NEAR(surface.texture->Size().y / onScreen, 1.35, 0.36) << distance;
        versions.insert(surface.texture->Version());
    }
    EXPECT_LE(versions.size(), 7u);
}

TEST(TextRenderer, ShowsGlyphsAndSpritesFromOneTexture)
{
    Stage stage;
    const Ref<InlineSprites> sprites = CreateAsset<InlineSprites>();
    sprites->sprites = {CreateAsset<Sprite>(CreateAsset<Texture>(8, 8, Colors::kYellow))};
    const Ref<TextRenderer> text = stage.Add<TextRenderer>();
    text->SetStyle({.sprites = sprites, .size = 1});
    text->SetText("I <sprite=0> O");

    const Surface surface = text->GetSurface({});
    // Three quads of four vertices; the spaces get none.
    ASSERT_EQ(surface.geometry->positions.size(), 12u);
    const auto middleOf = [&](int quad) {
        // Vertices 0 and 2 of a quad are opposite corners, so half their sum is its middle.
        const Vector4 uv = (surface.geometry->uvs[0][4 * quad] + surface.geometry->uvs[0][4 * quad + 2]) / 2;
        const Vector2 texel = Vector2{uv.x, uv.y} * surface.texture->Size();
        return surface.texture->PixelAt(static_cast<int>(texel.x), static_cast<int>(texel.y));
    };
    EXPECT_EQ(middleOf(0), Colors::kWhite);
    EXPECT_EQ(middleOf(1), Colors::kYellow);
    // The middle of the O is its hole, so transparency there shows that the uv hits the right
    // glyph.
    EXPECT_EQ(middleOf(2).a, 0);
}

} // namespace
} // namespace engine
