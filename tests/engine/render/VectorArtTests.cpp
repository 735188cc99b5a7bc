#include "engine/assets/Resources.h"
#include "engine/base/Error.h"
#include "engine/core/Transform.h"
#include "engine/render/Camera.h"
#include "engine/render/RasterCache.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/VectorArt.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using namespace testing;

std::string Svg(const std::string& shapes)
{
    return R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 20">)" + shapes + "</svg>";
}

class VectorArtTest : public Test {
protected:
    VectorArtTest()
    {
        stage.WriteContent("resources/art/field.svg", Svg(R"(<rect width="40" height="20" fill="#0000fe"/>)"));
        stage.WriteContent("resources/art/corner.svg", Svg(R"(<rect width="20" height="10" fill="#FE0000"/>)"));
        stage.WriteContent("resources/Theme.json", R"({"colors": {"sun": "#FFFF00"}, "looks": {}})");
        stage.WriteContent("resources/art/flags.recipes", R"({
            // As the drawings paint them.
            "keys": {"main": "#0000FE", "trim": "#FE0000"},
            "palettes": {"home": {"main": "#00FF00", "trim": "#FFFFFF"}},
            "sprites": {
                "home": {"layers": ["field", "corner"], "palettes": ["home"], "trim": "@sun", "border": [1, 2, 3, 4]},
                "swapped": {"layers": ["field", "corner"], "main": "#FE0000", "trim": "#0000FE"},
                "misspelt": {"layers": ["field"], "mian": "#FFFFFF"},
                "endless": {"layers": ["endless"]}}})");
    }

    // Of the top left and the bottom right.
    static std::pair<Color, Color> ColorsOf(Ref<Sprite> sprite)
    {
        const Ref<Texture> texture = sprite->TextureAt({2, 2});
        return {texture->PixelAt(0, 1), texture->PixelAt(1, 0)};
    }

    Stage stage;
};

TEST_F(VectorArtTest, ARecipeStacksAndRecoloursItsLayersAndIsFoundLikeAFile)
{
    const Ref<Sprite> home = Resources::Load<Sprite>("art/home");
    EXPECT_EQ(home->Name(), "home");
    EXPECT_EQ(home->Size(), Vector2(40, 20));
    EXPECT_EQ(home->border, Vector4(1, 2, 3, 4));
    EXPECT_EQ(Service<RasterCache>().Bytes(), 0u);

    EXPECT_THAT(ColorsOf(home), Pair(Colors::kYellow, Colors::kGreen));
    EXPECT_THAT(ColorsOf(Resources::Find<Sprite>("swapped")), Pair(Color::Parse("#0000FE"), Color::Parse("#FE0000")));
    EXPECT_THAT(ColorsOf(Resources::Find<Sprite>("corner")), Pair(Color::Parse("#FE0000"), Field(&Color::a, 0)));
}

TEST_F(VectorArtTest, AShapeMayBeTranslucentAndClipped)
{
    const Ref<Sprite> sprite = CreateAsset<Sprite>(VectorArt(Svg(R"svg(
        <clipPath id="top"><rect width="40" height="10"/></clipPath>
        <rect width="40" height="20" fill="#FF0000" opacity="0.2" clip-path="url(#top)"/>)svg")));
    EXPECT_THAT(ColorsOf(sprite), Pair(Colors::kRed.WithAlpha(0.2f), Field(&Color::a, 0)));
}

TEST_F(VectorArtTest, CodeShowsARecipeInOtherColours)
{
    const Ref<Sprite> home = Resources::Find<Sprite>("home");
    const Ref<Sprite> away = home->Recoloured({{"main", Colors::kRed}});

    EXPECT_THAT(ColorsOf(home), Pair(Colors::kYellow, Colors::kGreen));
    EXPECT_EQ(home->Recoloured({{"main", Colors::kRed}}), away);
    EXPECT_THROW(home->Recoloured({{"hair", Colors::kRed}}), ArgumentError);

    Resources::Unload(home);
    Resources::UnloadUnused();
    EXPECT_THAT(ColorsOf(away), Pair(Colors::kYellow, Colors::kRed));
}

TEST_F(VectorArtTest, AFaultyRecipeIsNamedAndLeavesTheOthersAlone)
{
    stage.WriteContent("resources/art/more.recipes", R"({"sprites": {"home": {"layers": ["field"]}}})");

    EXPECT_FALSE(Resources::Find<Sprite>("misspelt"));
    EXPECT_FALSE(Resources::Find<Sprite>("endless"));
    EXPECT_TRUE(Resources::Find<Sprite>("home"));
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("more.recipes: \"home\" is in art/flags.recipes"),
                                                AllOf(HasSubstr("flags.recipes: misspelt"), HasSubstr("mian")),
                                                HasSubstr("flags.recipes: endless")));
}

TEST_F(VectorArtTest, LetteringAndWhatLeadsOutsideAreRefused)
{
    for (const char* shapes : {"<text>Hi</text>", "<s:text>Hi</s:text>", R"(<image href="#a"/>)",
                               R"(<use xlink:href = 'other.svg#a'/>)", R"x(<rect fill="url( file:///a.svg#b)"/>)x",
                               "<style>@import 'a.css';</style>", "<!DOCTYPE svg>", "<xi:include/>"})
        EXPECT_THROW(VectorArt{Svg(shapes)}, FormatError) << shapes;
    for (const char* svg : {"", "<svg/>", R"(<svg viewBox="0 0 0 9"/>)", R"(<svg viewBox="0 0 9"/>)"})
        EXPECT_THROW(VectorArt{svg}, FormatError) << svg;
    EXPECT_NO_THROW(VectorArt{Svg(R"x(<!-- A note --><use href="#a" fill="url(#b)"/>)x")});
}

TEST_F(VectorArtTest, ABrokenDrawingIsNoticedOnlyWhenItIsDrawn)
{
    stage.WriteContent("resources/torn.svg", Svg("<g>"));
    const Ref<Sprite> torn = Resources::Find<Sprite>("torn");
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());

    ColorsOf(torn);
    EXPECT_EQ(ColorsOf(torn).first.a, 0);
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("'torn'")));
}

TEST_F(VectorArtTest, ATranslucentPixelKeepsItsColour)
{
    const Ref<Sprite> haze =
        CreateAsset<Sprite>(VectorArt(Svg(R"(<rect width="40" height="20" fill="#FFFF00" fill-opacity="0.2"/>)")));
    EXPECT_EQ(ColorsOf(haze).first, Colors::kYellow.WithAlpha(0.2f));
}

TEST_F(VectorArtTest, TheCacheDropsWhatWasNotDrawnForLongestButNothingOfThisFrame)
{
    Service<RasterCache>().budget = 2 * 10 * 10 * sizeof(Pixel);
    const auto draw = [](const char* name) { return Resources::Find<Sprite>(name)->TextureAt({10, 10}); };
    const Ref<Texture> field = draw("field");
    const Ref<Texture> corner = draw("corner");
    stage.Frame();
    EXPECT_EQ(draw("field"), field);
    stage.Frame();

    const Ref<Texture> home = draw("home");
    EXPECT_TRUE(field);
    EXPECT_FALSE(corner);
    const Ref<Texture> others[] = {draw("swapped"), draw("corner")};
    EXPECT_TRUE(home && others[0] && others[1]);
    EXPECT_FALSE(field);
}

TEST_F(VectorArtTest, InSpaceASpriteIsAsFineAsItsCameraSeesIt)
{
    const Ref<Camera> camera = stage.Add<Camera>();
    camera->fieldOfView = 90;
    const Ref<SpriteRenderer> sign = stage.Add<SpriteRenderer>();
    sign->sprite = Resources::Find<Sprite>("home");

    for (const float distance : {1.f, 10.f}) {
        sign->GetTransform()->SetPosition({0, 0, distance});
        const float onScreen = 0.4f * 960 / distance;
        EXPECT_THAT(sign->GetSurface(camera->ViewToWorld()).texture->Size().x,
                    AllOf(Ge(onScreen), Le(1.5f * onScreen)));
    }
}

} // namespace
} // namespace engine
