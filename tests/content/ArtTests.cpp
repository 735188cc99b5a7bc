#include "engine/assets/AssetLibrary.h"
#include "engine/assets/Resources.h"
#include "engine/render/Sprite.h"
#include "engine/text/ShapedText.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

#include <map>

namespace engine {
namespace {

TEST(Art, EveryPictureShowsSomethingAndNoTwoCardsLookAlike)
{
    Stage stage(Stage::Content::Shipped);
    std::map<std::string, std::string> cardsByPixels;
    for (const std::string& path : Service<AssetLibrary>().BuiltIn().Index().Paths()) {
        if (!path.ends_with(".svg") && !path.ends_with(".recipes"))
            continue;
        const Ref<Sprite> sprite = Resources::Find<Sprite>(FileIndex::NameOf(path));
        ASSERT_EQ(sprite, Resources::Load<Sprite>(FileIndex::WithoutExtension(path))) << path << " shares its name";

        const std::span<const Pixel> pixels = sprite->TextureAt({24, 24})->Pixels();
        EXPECT_TRUE(std::ranges::any_of(pixels, &Pixel::a)) << path;
        if (sprite->Name().starts_with("card_")) {
            const std::string bytes(reinterpret_cast<const char*>(pixels.data()), pixels.size_bytes());
            EXPECT_EQ(cardsByPixels.try_emplace(bytes, path).first->second, path);
        }
    }
}

TEST(Art, WhatCodeNamesHasItsPicture)
{
    Stage stage(Stage::Content::Shipped);
    for (const char* name : {"baseball_cardpack_pro", "baseball_cardpack_equipment", "baseball_cardpack_style",
                             "baseball_cardpack_booster01", "PegBall_Layout", "PegBall_WheelFrame", "PegBall_WheelBG"})
        EXPECT_TRUE(Resources::Find<Sprite>(name)) << name;
}

TEST(Art, TheFontsCoverOtherScriptsAndIcons)
{
    Stage stage(Stage::Content::Shipped);
    const Ref<Font> display = Resources::Find<Font>("Display");
    const TextLayout layout = ShapedText("AЖשラ랜随<sprite name=magnify>\U0010FFFD", {.font = display, .size = 40})
                                  .LayOut({{}, {900, 90}}, 1);

    // What no font has is shown as one and the same box.
    for (const TextCharacter& character : std::span(layout.characters).first(7))
        EXPECT_NE(character.uv, layout.characters.back().uv) << character.sourceIndex;
    EXPECT_THAT(stage.LogEntries(), testing::IsEmpty());
}

} // namespace
} // namespace engine
