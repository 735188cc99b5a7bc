/*
 * Runs the Text component on a canvas and checks what it hands to layout, drawing and materials.
 * Show builds the canvas from a template and runs one frame; a test then changes the component,
 * usually runs another frame, and reads the vertices, the draw list or the log. The log serves as
 * a counter of failed loads. The last test replaces the Mark methods to see which work each setter
 * asks for.
 */
#include "engine/assets/Templates.h"
#include "engine/device/Screen.h"
#include "engine/render/Material.h"
#include "engine/text/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/DrawList.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

class TextTest : public testing::Test {
protected:
    // In the middle of a canvas, 400 by 100.
    Ref<Text> Show(const std::string& components)
    {
        // The components are spliced into the child's JSON object as they stand, so they must be a
        // list of members without outer braces. Each call makes a canvas of its own.
        const Ref<SceneObject> canvas = Instantiate(Templates::Parse(
            R"({"at": "Center", "Canvas": {}, "CanvasScaler": {},
                "children": [{"size": [400, 100], )" +
            components + "}]}"));
        stage.Frame();
        return canvas->GetComponentInChildren<Text>();
    }

    Stage stage;
};

TEST_F(TextTest, AnOpenTagColoursToTheEndAndFadesWithTheText)
{
    const Ref<Text> text = Show(R"("Text": {"text": "a <color=red>b c", "color": "#0000FFFF"})");
    text->SetAlpha(0.5f);
    stage.Frame();

    const std::vector<Vertex>& vertices = text->Vertices().vertices;
    // Three letters of four vertices; the spaces have none. Vertex 4 begins the b and vertex 11
    // ends the c, so the unclosed tag is seen to last to the end.
    ASSERT_EQ(vertices.size(), 12u);
    EXPECT_EQ(vertices[0].color, Colors::kBlue.WithAlpha(0.5f));
    EXPECT_EQ(vertices[4].color, Colors::kRed.WithAlpha(0.5f));
    EXPECT_EQ(vertices[11].color, Colors::kRed.WithAlpha(0.5f));

    // The corners run from lower left to upper left to upper right, and in the same order as the
    // vertices of the mesh.
    const auto corners = text->GetLayout().characters[0].Corners(text->GetColor());
    EXPECT_LT(corners[0].position.y, corners[1].position.y);
    EXPECT_LT(corners[1].position.x, corners[2].position.x);
    EXPECT_EQ(corners[3].position, vertices[3].position);
}

TEST_F(TextTest, AllOutlinesLieUnderAllLettersAndFadeWithThem)
{
    const Ref<Text> text = Show(R"("Text": {"text": "a <color=#FF000000>b", "color": "#00FF0080",
                                            "style": {"outline": {"color": "#0000FF", "width": 0.1}}})");
    std::vector<std::string> quads;
    for (size_t first = 0; first < text->Vertices().vertices.size(); first += 4)
        quads.push_back(text->Vertices().vertices[first].color.ToHex());
    // Both rims come first, so no rim covers a neighbouring letter. Each rim keeps its own blue
    // but takes the alpha of its letter: 80 from the text's colour, 00 from the tag.
    EXPECT_THAT(quads, testing::ElementsAre("0000FF80", "0000FF00", "00FF0080", "FF000000"));
}

TEST_F(TextTest, AnEnlargedTextAndItsSpritesAreDrawnFiner)
{
    stage.WriteContent("resources/art/coin.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 8"/>)");
    const Ref<Text> text = Show(R"("Text": {"text": "5<sprite name=coin>", "style": {"size": 20}})");
    // Enlarging by 1.1 is not worth a finer drawing, while 2 doubles the pixels. The last case
    // shows that the finer drawing is given up again when the text shrinks.
    for (const auto& [scale, pixelsPerUnit] : {std::pair(1.1f, 1.f), {2.f, 2.f}, {0.9f, 1.f}}) {
        text->GetTransform()->SetLocalScale({scale, scale, 1});
        stage.Frame(2);
        const std::vector<DrawItem> items = CollectDrawList();
        EXPECT_EQ(items.at(0).vertices[0].uv.w, pixelsPerUnit);
        // The sprite is 23 pixels wide beside text of size 20, and its texture is made at 46 when
        // the scale is 2.
        EXPECT_EQ(items.at(1).texture->Width(), 23 * pixelsPerUnit);
    }
}

TEST_F(TextTest, AFallbackFontIsOpenedOnlyForACharacterThatNeedsIt)
{
    // The fallback names a file that does not exist, so the attempt to open it shows as a log
    // entry. The newline in the first text must not count as a character that the main font lacks.
    stage.WriteContent("resources/Title.asset", R"({"class": "Font", "file": "Lato-Bold.ttf", "fallbacks": ["Gone"]})");
    stage.WriteContent("resources/Gone.asset", R"({"class": "Font", "file": "Gone.ttf"})");
    const Ref<Text> text = Show(R"("Text": {"text": "Home\nrun", "style": {"font": "Title"}})");
    EXPECT_EQ(stage.LogEntries().size(), 0u);

    text->SetText("ラン");
    stage.Frame();
    EXPECT_EQ(stage.LogEntries().size(), 1u);
}

TEST_F(TextTest, GlyphsAndDefaultSpritesReachTheDrawingWithTheirTextures)
{
    // The style names no sprites, so the set stored under this path is used.
    stage.WriteContent("resources/Text/InlineSprites.asset", R"([
        ["Set", {"class": "InlineSprites", "sprites": ["#Coin"]}],
        ["Coin", {"class": "Sprite", "texture": "#Gold"}],
        ["Gold", {"class": "Texture", "width": 4, "height": 4}]])");
    Show(R"("Text": {"text": "12 <sprite name=Coin> 3"})");

    std::vector<std::pair<std::string, size_t>> drawn;
    for (const DrawItem& item : CollectDrawList())
        drawn.emplace_back(item.texture->Name(), item.indices.size() / 6);
    // A change of texture starts a new item and the order of the text is kept, so the 3 is not
    // joined to the 12. Six indices make one quad.
    EXPECT_EQ(drawn, (decltype(drawn){{"Glyphs", 2}, {"Gold", 1}, {"Glyphs", 1}}));
}

TEST_F(TextTest, KnowsItsSizeAtOnceAndAFitterFollowsIt)
{
    const Ref<Text> text = Show(R"("Text": {"text": "Hi"}, "SizeFitter": {"height": "Preferred"})");
    const float oneLine = text->GetRectTransform()->Size().y;
    const std::string longer = "Swing when the ball is over the plate";

    // While the object is inactive, no layout pass can help, so the preferred size has to come
    // from the new text directly.
    text->Owner()->SetActive(false);
    text->SetText(longer);
    // The preferred width is that of an unbroken line, but the preferred height is for the present
    // width of 400, where the text needs two lines. PreferredSizeOf has no such width to keep to
    // and reports one line.
    EXPECT_GT(text->PreferredSize().x, 400);
    EXPECT_FLOAT_EQ(text->PreferredSize().y, 2 * oneLine);
    EXPECT_FLOAT_EQ(text->PreferredSizeOf(longer).y, oneLine);

    text->Owner()->SetActive(true);
    stage.Frame();
    EXPECT_FLOAT_EQ(text->GetRectTransform()->Size().y, 2 * oneLine);

    // A box of exactly the preferred width must not wrap the text through a rounding error.
    text->GetRectTransform()->SetSize(Axis::Horizontal, text->PreferredSize().x);
    EXPECT_EQ(text->GetLayout().lineCount, 1);
}

TEST_F(TextTest, FindsTheLinkUnderThePointerOnAScaledCanvas)
{
    const Ref<Text> text = Show(R"("Text": {"style": {"alignment": "Left"},
                                    "text": "<link=\"page?a=1\">Terms</link> and <link=b>more"})");
    // The canvas is now shown at half size, so the box covers 200 by 50 pixels around (270, 480),
    // from x = 170 to 370 and y = 455 to 505. The point (245, 480) lies between the links, and
    // (175, 500) is inside the box but off the line. The second link has no end tag and lasts to
    // the end.
    Screen::SetResolution(540, 960);
    stage.Frame();

    EXPECT_EQ(text->LinkAt({175, 480}), "page?a=1");
    EXPECT_EQ(text->LinkAt({245, 480}), std::nullopt);
    EXPECT_EQ(text->LinkAt({290, 480}), "b");
    EXPECT_EQ(text->LinkAt({175, 500}), std::nullopt);
    EXPECT_EQ(text->Vertices().vertices[0].uv.w, 0.5f);
}

TEST_F(TextTest, TakesAnotherTextsStyleAndWritesOnlyToItsOwnMaterial)
{
    const Ref<Text> model = Show(R"("Text": {"color": "#FF0000FF", "style": {"size": 50, "markup": false}})");
    const Ref<Text> text = Show(R"("Text": {"text": "a<br>"})");
    model->SetMaterial(CreateAsset<Material>());

    text->CopyStyleFrom(*model);
    EXPECT_EQ(text->FontSize(), 50);
    EXPECT_EQ(text->GetColor(), Colors::kRed);
    // With markup switched off by the copied style, the tag is plain text: "a" and the four
    // characters of "<br>".
    EXPECT_EQ(text->GetLayout().characters.size(), 5u);
    EXPECT_EQ(text->GetMaterial(), model->GetMaterial());

    // OwnMaterial puts a private copy in place of the shared material, so the model still reads 0
    // below.
    text->OwnMaterial()->SetFloat("_SheenEnabled", 1);
    const Ref<Material> own = text->OwnMaterial();
    EXPECT_EQ(own->GetFloat("_SheenEnabled"), 1);
    EXPECT_EQ(model->GetMaterial()->GetFloat("_SheenEnabled"), 0);
    text->Owner()->Destroy();
    stage.Frame(2);
    // The private material belongs to the text and goes with it; a Ref to a destroyed object tests
    // false.
    EXPECT_FALSE(own);
}

TEST_F(TextTest, ACopyKeepsItsLookWhenTheModelChangesOrIsGone)
{
    const Ref<Text> model = Show(R"("Text": {})");
    model->OwnMaterial()->SetFloat("_SheenEnabled", 1);
    const Ref<Text> copy = Instantiate(model);
    const Ref<Text> styled = Show(R"("Text": {})");
    styled->CopyStyleFrom(*model);

    // The model already has a private material when it is copied, and the change and destruction
    // come afterwards. Neither the instance nor the styled text may therefore share that material.
    model->OwnMaterial()->SetFloat("_SheenEnabled", 0);
    model->Owner()->Destroy();
    stage.Frame(2);
    EXPECT_EQ(copy->GetMaterial()->GetFloat("_SheenEnabled"), 1);
    EXPECT_EQ(styled->GetMaterial()->GetFloat("_SheenEnabled"), 1);
}

TEST_F(TextTest, AMissingFontFileIsReplacedByTheDefault)
{
    stage.WriteContent("resources/Title.asset", R"({"class": "Font", "file": "fonts/Gone.ttf"})");
    const Ref<Text> text = Show(R"("Text": {"text": "Home run", "style": {"font": "Font:Title"}})");
    // The measure matches that of a style with no font at all, and the failed load is logged once
    // although the text was shown and measured.
    EXPECT_EQ(text->PreferredSize(), ShapedText("Home run", {}).Measure());
    EXPECT_EQ(stage.LogEntries().size(), 1u);
}

TEST_F(TextTest, ADerivedClassHearsWhatEachChangeMarks)
{
    // The overrides only record a letter, for layout, vertices or material.
    struct Listener : Text {
        void MarkLayout() override { heard += 'L'; }
        void MarkMesh() override { heard += 'V'; }
        void MarkMaterial() override { heard += 'M'; }
        std::string heard;
    };
    const Ref<Listener> text = SceneObject::Create("Text", {}, TransformKind::Rect)->AddComponent<Listener>();
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[&] { text->SetText("8"); }, "LV"},
        {[&] { text->SetFontSize(9); }, "LV"},
        {[&] { text->SetAlpha(0); }, "V"},
        {[&] { text->SetFont(Font::Default()); }, "LVM"},
    };
    for (const auto& [change, marks] : cases) {
        text->heard.clear();
        // The second call sets the value that is already there and must mark nothing; otherwise
        // the letters would appear twice.
        change();
        change();
        EXPECT_EQ(text->heard, marks);
    }
}

} // namespace
} // namespace engine
