#include "engine/assets/Resources.h"
#include "engine/base/Error.h"
#include "engine/render/Pictures.h"
#include "engine/render/Sprite.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>
#include <stb_image_write.h>

namespace engine {
namespace {

// Its upper half is white and its lower half black.
Bytes Jpeg()
{
    std::vector<uint8_t> rows(16 * 16, 0);
    std::fill_n(rows.begin(), 16 * 8, 255);
    Bytes jpeg;
    const auto append = [](void* to, void* data, int size) {
        std::copy_n(static_cast<uint8_t*>(data), size, std::back_inserter(*static_cast<Bytes*>(to)));
    };
    stbi_write_jpg_to_func(append, &jpeg, 16, 16, 1, rows.data(), 100);
    return jpeg;
}

TEST(Pictures, APngComesBackPixelForPixel)
{
    Stage stage;
    Texture texture(3, 2, Colors::kBlue);
    texture.SetPixel(2, 0, {1, 0, 0, 0.5f});

    const Ref<Texture> decoded = Pictures::Decode(Pictures::EncodePng(texture));

    EXPECT_EQ(decoded->Size(), texture.Size());
    EXPECT_TRUE(std::ranges::equal(decoded->Pixels(), texture.Pixels()));
}

TEST(Pictures, TheFirstRowOfAFileIsTheTop)
{
    Stage stage;
    const Ref<Texture> decoded = Pictures::Decode(Jpeg());

    EXPECT_EQ(decoded->PixelAt(0, 15), Colors::kWhite);
    EXPECT_EQ(decoded->PixelAt(0, 0), Colors::kBlack);
}

TEST(Pictures, WhatCannotBeDecodedIsNone)
{
    Stage stage;
    const Bytes png = Pictures::EncodePng(Texture(8, 8));
    Bytes tooWide = png;
    tooWide[17] = 1;

    EXPECT_FALSE(Pictures::Decode({}));
    EXPECT_FALSE(Pictures::Decode(AsBytes("<html>404</html>")));
    EXPECT_FALSE(Pictures::Decode(ByteView(png).first(png.size() / 2)));
    EXPECT_FALSE(Pictures::Decode(tooWide));
}

TEST(Pictures, AFileIsATextureAndASpriteAndAnotherSpriteCanCutIt)
{
    Stage stage;
    stage.WriteContent("resources/Art/Sheet.jpg", AsText(Jpeg()));
    stage.WriteContent("resources/Art/Broken.png", "no picture");
    stage.WriteContent("resources/Panel.asset",
                       R"({"class": "Sprite", "texture": "Texture:Sheet", "area": [8, 0, 8, 16],
                                                    "border": [4, 4, 2, 8], "padding": [2, 0, 0, 0]})");

    const Ref<Sprite> whole = Resources::Load<Sprite>("Art/Sheet");
    EXPECT_EQ(whole->Name(), "Sheet");
    EXPECT_EQ(whole->texture, Resources::Load<Texture>("Art/Sheet"));
    EXPECT_EQ(whole->Size(), (Vector2{16, 16}));

    const Ref<Sprite> panel = Resources::Load<Sprite>("Panel");
    EXPECT_EQ(panel->Size(), (Vector2{10, 16}));
    EXPECT_EQ(panel->OuterUv(), Rect::FromMinMax({0.5f, 0}, {1, 1}));
    EXPECT_EQ(panel->InnerUv(), Rect::FromMinMax({0.625f, 0.25f}, {0.875f, 0.5f}));

    EXPECT_FALSE(Resources::Load<Sprite>("Art/Broken"));
    EXPECT_THAT(stage.TakeErrors(), testing::ElementsAre(testing::HasSubstr("Broken.png")));
}

TEST(Texture, RefusesSizesAndPlacesThatItCannotHave)
{
    Texture texture(2, 2);

    EXPECT_THROW(texture.Resize(0, 5), ArgumentError);
    EXPECT_THROW(texture.Resize(5, Texture::kLongestSide + 1), ArgumentError);
    EXPECT_THROW(texture.SetPixel(2, 0, Colors::kRed), LookupError);
    EXPECT_EQ(texture.Size(), (Vector2{2, 2}));
}

} // namespace
} // namespace engine
