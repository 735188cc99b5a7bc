/*
 * Lays out short texts through ShapedText and checks the lines, sizes, places and texels that come
 * out. The fixture measures its boxes in cells of a monospaced font, so expected positions can be
 * counted in letters. A test changes the shared style first and then calls LayOut or Measure,
 * because each call shapes the text anew from the style as it stands at that moment. Later tests
 * go below the layout and read glyph textures through the uv rectangles, to check sharpness,
 * spacing and atlas packing.
 */
#include "engine/base/Error.h"
#include "engine/base/Strings.h"
#include "engine/text/ShapedText.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

#include <set>

namespace engine {
namespace {

// Every character of the monospaced font is kColumn wide and kRow high at size 20.
constexpr float kColumn = 20 * 1233 / 2048.f;
constexpr float kRow = 20 * 2384 / 2048.f;

class ShapedTextTest : public testing::Test {
protected:
    // The box is given in cells and starts at the origin. The default of 40 by 10 is roomy enough
    // that a short text neither wraps nor overflows unless a test asks for less.
    TextLayout LayOut(std::string_view text, float columns = 40, float rows = 10, float pixelsPerUnit = 1) const
    {
        return ShapedText(text, style).LayOut({{}, {columns * kColumn, rows * kRow}}, pixelsPerUnit);
    }

    static std::string LinesOf(const TextLayout& layout)
    {
        // Sized by lineCount and not by the characters, so that a line without characters still
        // shows as an empty place between two bars.
        std::vector<std::string> lines(layout.lineCount);
        for (const TextCharacter& character : layout.characters)
            AppendCodePoint(lines[character.line], character.codePoint);
        return Join(lines, "|");
    }

    Stage stage;
    TextStyle style{.font = CreateAsset<Font>("DejaVuSansMono.ttf"), .size = 20};
};

TEST_F(ShapedTextTest, BreaksLinesBetweenWordsAndSplitsOnlyAWordThatCannotFit)
{
    // Spaces at a break stay on the upper line and take no room, so "one two " fits 7 columns. A
    // no-break space holds "10 m" together, and a tag inside a word is no place to break. A word
    // longer than the box starts on a fresh line before it is split. The mark 。 may not begin a
    // line, so ム moves down with it. At zero width each line still takes one character.
    const std::tuple<const char*, float, const char*> cases[] = {
        {"one two six", 11, "one two six"},
        {"one two six", 10, "one two |six"},
        {"one two six", 7, "one two |six"},
        {"one    two", 3, "one    |two"},
        {"a home-run", 8, "a home-|run"},
        {"a 10\u00A0m", 5, "a |10\u00A0m"},
        {"a grandslam", 5, "a |grand|slam"},
        {"a b<color=red>cd", 4, "a |bcd"},
        {"ランダム。", 7, "ランダ|ム。"},
        {"a\n\nb\n", 9, "a\n|\n|b\n|"},
        {"ab", 0, "a|b"},
        {"", 5, ""},
    };
    for (const auto& [text, columns, lines] : cases)
        EXPECT_EQ(LinesOf(LayOut(text, columns)), lines);

    // Without wrapping only the newline breaks, however narrow the box. It stays a character of
    // the line that it ends.
    style.wrap = false;
    EXPECT_EQ(LinesOf(LayOut("one two\nsix", 3)), "one two\n|six");
}

TEST_F(ShapedTextTest, MeasuresWithoutTrailingSpaceAndByTheLargestSizeOfEachLine)
{
    // The width limit and the expected size are both in cells; Measure itself works in layout
    // units.
    const auto expectSize = [&](const char* text, float width, Vector2 cells) {
        const Vector2 size = ShapedText(text, style).Measure(width * kColumn);
        EXPECT_NEAR(size.x, cells.x * kColumn, 0.01) << text;
        EXPECT_NEAR(size.y, cells.y * kRow, 0.01) << text;
    };
    expectSize("", 9, {0, 0});
    expectSize("abc  ", 9, {3, 1});
    expectSize("abc defg", 5, {4, 2});
    expectSize("a<size=200%>b</size>\nc", 9, {3, 3});
    // A tab takes four columns here, so the letter after it ends at column 5.
    expectSize("\ta", 9, {5, 1});
    // Spacing counts between lines and not for the first: three lines are 1 + 2 * 1.5 = 4 rows
    // high.
    style.lineSpacing = 1.5f;
    expectSize("a\nb\nc", 9, {1, 4});
    style.size = -1;
    expectSize("a", 9, {0, 0});
}

TEST_F(ShapedTextTest, KernsButKeepsAGlyphForEachLetter)
{
    // An empty font reference selects the default font, which is proportional and has kerning. The
    // word "office" would come back shorter if its ffi were merged into one ligature character.
    style.font = {};
    const auto width = [&](const char* text) { return ShapedText(text, style).Measure().x; };
    EXPECT_LT(width("AV"), width("A") + width("V") - 0.5f);
    EXPECT_EQ(LinesOf(LayOut("office")), "office");
}

TEST_F(ShapedTextTest, AlignsEachLineInTheBox)
{
    using enum TextAlignment;
    // The box is 10 by 6 cells and the text has two lines, so 4 rows are free. The second line
    // counts as 2 columns, without its trailing space, which leaves 8 free: all 8 go to the left
    // of it for TopRight and 4 for Center. The y axis points up, so the second line of a text at
    // the top starts at 6 - 2 = 4.
    const std::pair<TextAlignment, Vector2> cases[] = {
        {TopLeft, {0, 4}}, {TopRight, {8, 4}}, {Left, {0, 2}}, {Center, {4, 2}}, {Bottom, {4, 0}}};
    for (const auto& [alignment, cell] : cases) {
        style.alignment = alignment;
        // The four letters of "long" and the newline are characters 0 to 4, so 5 is the "a" of the
        // second line.
        const Vector2 secondLine = LayOut("long\nab ", 10, 6).characters[5].cell.min;
        EXPECT_NEAR(secondLine.x, cell.x * kColumn, 0.01);
        EXPECT_NEAR(secondLine.y, cell.y * kRow, 0.01);
    }
}

TEST_F(ShapedTextTest, AnEllipsisEndsWhatDoesNotFit)
{
    style.overflow = TextOverflow::Ellipsis;
    EXPECT_EQ(LinesOf(LayOut("one two", 7, 1)), "one two");
    // The ellipsis needs a column of its own. It takes the place of the space after "two", but in
    // the next case, where "one two" fills all 7 columns, it costs the last letter.
    EXPECT_EQ(LinesOf(LayOut("one two six ten", 4, 2)), "one |two…");
    // The first line is kept even when the box is lower than a single row.
    EXPECT_EQ(LinesOf(LayOut("one two six", 7, 0.5f)), "one tw…");
    EXPECT_EQ(LinesOf(LayOut("\nb", 7, 1)), "…");
    style.sprites = CreateAsset<InlineSprites>();
    style.sprites->sprites = {CreateAsset<Sprite>(CreateAsset<Texture>(8, 8))};
    // The ellipsis does not inherit the colour that was given to the sprite before it.
    EXPECT_FALSE(LayOut("<sprite=0 color=red>\nb", 7, 1).characters.back().color);
    style.wrap = false;
    // Without wrapping, each line is cut by itself. The newline of a cut line goes too, and so
    // does a space that would stand right before the ellipsis, which is why "abc…" is only 4
    // columns long.
    EXPECT_EQ(LinesOf(LayOut("abcdef\nab\nabc def", 5, 3)), "abcd…|ab\n|abc…");
    EXPECT_EQ(LinesOf(LayOut("a\n", -1, 3)), "…|");
}

TEST_F(ShapedTextTest, ShrinksUntilItFitsWithWholeWords)
{
    style.overflow = TextOverflow::Shrink;
    // Wrapping comes before shrinking: two lines fit at full size. With one row the 7 columns must
    // go into 4, hence 4/7.
    EXPECT_EQ(LayOut("one two", 4, 2).scale, 1);
    EXPECT_NEAR(LayOut("one two", 4, 1).scale, 4 / 7.f, 0.01);
    // Nine rows would hold the word in pieces, but under Shrink it stays whole: 8 letters in 6
    // columns give 0.75. In a single column it would need 1/8, and there the scale stops at
    // smallestScale.
    EXPECT_NEAR(LayOut("homerun!", 6, 9).scale, 0.75, 0.01);
    EXPECT_EQ(LayOut("homerun!", 1, 1).scale, style.smallestScale);

    const TextLayout layout = LayOut("homerun!", 6, 9);
    // Cells are reported at the shrunken size, so the last letter ends at the edge of the box.
    EXPECT_NEAR(layout.characters.back().cell.Max().x, 6 * kColumn, 0.5);
}

TEST_F(ShapedTextTest, TellsWhetherItOverflowsOrIsCut)
{
    using enum TextOverflow;
    // Two columns by nine rows overflow although there is height to spare, because the words are
    // three letters wide. Cutting counts as isCut and not as overflowing. Shrink overflows only
    // once smallestScale is reached and the text is still too large.
    const std::tuple<TextOverflow, float, float, bool, bool> cases[] = {
        {Spill, 4, 2, false, false},    {Spill, 4, 1, true, false},    {Spill, 2, 9, true, false},
        {Ellipsis, 7, 1, false, false}, {Ellipsis, 4, 1, false, true}, {Shrink, 4, 1, false, false},
        {Shrink, 1, 0.5f, true, false},
    };
    for (const auto& [overflow, columns, rows, overflows, isCut] : cases) {
        style.overflow = overflow;
        const TextLayout layout = LayOut("one two", columns, rows);
        EXPECT_EQ(std::pair(layout.overflows, layout.isCut), std::pair(overflows, isCut)) << columns << " x " << rows;
    }
}

TEST_F(ShapedTextTest, SpacedCapitalsSpritesAndIconsStandInTheMiddleOfTheBox)
{
    style = {
        .font = CreateAsset<Font>("LeagueSpartan-ExtraBold.otf"), .sprites = CreateAsset<InlineSprites>(), .size = 60};
    style.sprites->sprites = {CreateAsset<Sprite>(CreateAsset<Texture>(8, 8))};
    style.sprites->icons = CreateAsset<Font>("materialdesignicons-webfont.ttf");
    const float unspaced = LayOut("HH").size.x;
    style.font->letterSpacing = 0.2f;
    // Letter spacing is a fraction of the size and is added after the last letter too: 2 * 0.2 *
    // 60 = 24.
    EXPECT_NEAR(LayOut("HH").size.x, unspaced + 24, 0.01);

    for (const char* text : {"H", "<sprite=0>", "<sprite name=plus>"}) {
        // The box is centred on the origin, so the distance of the quad's middle from the origin
        // is the error itself.
        const Vector2 middle = ShapedText(text, style).LayOut({{-50, -50}, {100, 100}}, 1).characters[0].quad.Center();
        EXPECT_LT(middle.Length(), 1.2f) << text;
    }
    // A sprite that is not found would leave a log entry, so an empty log shows that "plus" was
    // taken from the icon font.
    EXPECT_THAT(stage.LogEntries(), testing::IsEmpty());
}

TEST_F(ShapedTextTest, AnOutlineFollowsTheShownSizeAndIsHollow)
{
    style = {.font = CreateAsset<Font>("DejaVuSans-Bold.ttf"),
             .overflow = TextOverflow::Shrink,
             .smallestScale = 0.5f,
             .outline = {Colors::kBlue, 0.08f, 4, 0.06f}};
    // Width and drop grow with the shown size: 128 * 0.08 is about 10.25 and 128 * 0.06 about 8.
    // With no height the text shrinks to smallestScale, which halves both. At size 32 the width
    // would be 2.56, and the outline's third value raises it to 4.
    const std::tuple<float, float, float, float> cases[] = {{128, 20, 10.25f, 8}, {128, 0, 5, 4}, {32, 20, 4, 2}};
    for (const auto& [size, rows, width, drop] : cases) {
        style.size = size;
        const TextLayout layout = LayOut("I", 40, rows);
        const Rect letter = layout.characters[0].quad;
        const TextCharacter& rim = layout.outlines[0];
        // The rim adds its width on both sides, but the drop lengthens it only downwards, so its
        // middle sinks by half the drop.
        EXPECT_NEAR(rim.quad.size.x - letter.size.x, 2 * width, 1) << size;
        EXPECT_NEAR(letter.Center().y - rim.quad.Center().y, drop / 2, 0.6) << size;

        // Maps a point of the layout through the rim's quad and uv to a texel and returns the
        // alpha there.
        const auto inkAt = [&](Vector2 point) {
            const Vector2 texel = rim.uv.PointAt((point - rim.quad.min) / rim.quad.size) * rim.texture->Size();
            return rim.texture->PixelAt(static_cast<int>(texel.x), static_cast<int>(texel.y)).a;
        };
        EXPECT_EQ(inkAt(letter.Center()), 0) << size;
        // Two units above the lowest edge of the rim, measured from the foot of the letter.
        EXPECT_EQ(inkAt(letter.PointAt({0.5f, 0}) - Vector2{0, width + drop - 2}), 1) << size;
        EXPECT_EQ(inkAt(rim.quad.Max() - Vector2{0.5f, 0.5f}), 0) << size;
    }
}

TEST_F(ShapedTextTest, AGlyphIsUprightAndMeetsThePixelsOneToOne)
{
    // The crooked box and scale put the letter between pixels, so whole numbers can only come from
    // snapping.
    const TextCharacter letter = LayOut("L", 7.3f, 3.1f, 1.4f).characters.front();
    const Rect texels{letter.uv.min * letter.texture->Size(), letter.uv.size * letter.texture->Size()};
    for (int axis : {0, 1}) {
        EXPECT_NEAR(letter.quad.size[axis] * 1.4f, texels.size[axis], 0.001);
        EXPECT_NEAR(std::remainder(letter.quad.min[axis] * 1.4f, 1), 0, 0.001);
    }
    const auto inkAt = [&](Vector2 place) {
        const Vector2 texel = texels.PointAt(place);
        return letter.texture->PixelAt(static_cast<int>(texel.x), static_cast<int>(texel.y)).a;
    };
    // The foot of the L reaches to the right at the bottom and leaves the top right empty; an
    // upside-down glyph would swap the two results.
    EXPECT_EQ(inkAt({0.7f, 0.05f}), 1);
    EXPECT_EQ(inkAt({0.7f, 0.95f}), 0);
}

TEST_F(ShapedTextTest, SmallLettersAreEvenlySpaced)
{
    std::vector<float> offsets;
    // At 0.7 pixels per unit a column is about 8.4 pixels, so each bar falls on another fraction
    // of a pixel. Rounding to whole pixels alone could spread the bars by most of a pixel.
    for (const TextCharacter& bar : LayOut("||||||||", 40, 1, 0.7f).characters) {
        const Rect texels{bar.uv.min * bar.texture->Size(), bar.uv.size * bar.texture->Size()};
        float ink = 0;
        float moment = 0;
        for (int x = 0; x < texels.size.x; ++x) {
            const float alpha =
                bar.texture->PixelAt(static_cast<int>(texels.min.x) + x, static_cast<int>(texels.Center().y)).a;
            ink += alpha;
            moment += alpha * static_cast<float>(x);
        }
        // The offset of the quad within its cell, in pixels, plus the ink's centre of mass within
        // the quad: where the bar is seen, whatever mix of snapping and blurring put it there.
        offsets.push_back((bar.quad.min.x - bar.cell.min.x) * 0.7f + moment / ink);
    }
    EXPECT_LT(std::ranges::max(offsets) - std::ranges::min(offsets), 0.4);
}

TEST_F(ShapedTextTest, GlyphsKeepTheirPlacesWhenTheAtlasGrows)
{
    const TextCharacter before = LayOut("W").characters.front();
    std::vector<TextCharacter> drawn{before};
    for (float scale : {6.8f, 7.2f, 7.6f, 8.f})
        std::ranges::copy(LayOut("ABCDEFGHIJKLMNOPQRSTUVWXYZ", 40, 1, scale).characters, back_inserter(drawn));
    // Four alphabets of large glyphs must have spilled into another texture; otherwise the checks
    // below would prove nothing about growth.
    ASSERT_NE(drawn.back().texture, before.texture);

    EXPECT_EQ(LayOut("W").characters.front().uv, before.uv);
    for (const TextCharacter& one : drawn) {
        EXPECT_TRUE(Rect({}, {1, 1}).Contains(one.uv.Max()));
        // Two glyphs may share uv coordinates only if they lie in different textures.
        for (const TextCharacter& other : drawn)
            EXPECT_TRUE(&one == &other || one.texture != other.texture || !one.uv.Overlaps(other.uv));
    }
}

TEST_F(ShapedTextTest, AMissingCharacterComesFromTheFirstFallbackThatHasIt)
{
    const auto widthIn = [](Ref<Font> font) { return ShapedText("Ǆ", {.font = font}).Measure().x; };
    const Ref<Font> serif = CreateAsset<Font>("DejaVuSerif.ttf");
    const Ref<Font> bold = CreateAsset<Font>("DejaVuSans-Bold.ttf");
    // These conditions let a width tell which font drew the character: the monospaced font lacks
    // it, and the other three differ in width.
    ASSERT_FALSE(style.font->HasCharacter(U'Ǆ'));
    ASSERT_EQ(std::set({widthIn(serif), widthIn(bold), widthIn({})}).size(), 3u);

    EXPECT_EQ(widthIn(style.font), widthIn({}));
    // The list holds the font itself and an empty entry, and both are passed over. Serif comes
    // before bold and wins.
    style.font->fallbacks = {style.font, {}, serif, bold};
    EXPECT_EQ(widthIn(style.font), widthIn(serif));
    // Only the missing character changes font; the b after it keeps the monospaced width.
    EXPECT_NEAR(LayOut("aǄb").characters[2].cell.size.x, kColumn, 0.01);
}

TEST_F(ShapedTextTest, AFileThatIsNoFontIsRefused)
{
    stage.WriteContent("broken.ttf", "no font");
    EXPECT_THROW(CreateAsset<Font>("broken.ttf"), FormatError);
    EXPECT_THROW(CreateAsset<Font>("absent.ttf"), FormatError);
}

TEST_F(ShapedTextTest, SpritesStandInTheLineAndAMissingOneLeavesAMark)
{
    const Ref<Texture> coin = CreateAsset<Texture>(8, 8);
    const Ref<Texture> ticket = CreateAsset<Texture>(16, 8);
    // The sprite has no name of its own here, so the tag finds it by the name of its texture.
    ticket->SetName("Ticket");
    style.sprites = CreateAsset<InlineSprites>();
    style.sprites->sprites = {CreateAsset<Sprite>(coin), CreateAsset<Sprite>(ticket)};

    const auto characters = LayOut("<sprite=0><sprite name=Ticket>5<sprite=2><sprite=2>").characters;
    ASSERT_EQ(characters.size(), 5u);
    EXPECT_EQ(characters[0].sprite->texture, coin);
    EXPECT_EQ(characters[1].sprite->texture, ticket);
    EXPECT_FLOAT_EQ(characters[1].quad.size.x, 2 * characters[1].quad.size.y);
    EXPECT_NEAR(characters[2].cell.min.x, characters[1].quad.Max().x + 1, 0.5);
    // Only indices 0 and 1 exist. Both uses of index 2 show a mark, but the log gets a single
    // entry.
    EXPECT_TRUE(characters[3].IsVisible());
    EXPECT_EQ(stage.LogEntries().size(), 1u);
}

} // namespace
} // namespace engine
