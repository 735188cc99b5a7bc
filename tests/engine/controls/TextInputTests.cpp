#include "engine/controls/TextInput.h"
#include "engine/text/Markup.h"
#include "engine/text/Text.h"
#include "tests/engine/controls/ControlsTest.h"

namespace engine {
namespace {

struct TextInputTest : ControlsTest {
    TextInputTest()
    {
        OpenCanvas(R"({"id": "field", "name": "Field", "size": [600, 80],
            "Text": {}, "TextInput": {"label": "#field", "placeholder": "#hint"},
            "children": [{"id": "hint", "name": "Hint", "Text": {"text": "Say something"}}]})");
        field = At<TextInput>("Field");
        field->onEndEdit.Add([this](const std::string& text) { log += "[" + text + "]"; });
    }

    Ref<TextInput> field;
};

TEST_F(TextInputTest, KeepsOnlyWhatItsContentTypeAndLimitAllow)
{
    const struct {
        InputContent content;
        int limit;
        const char* typed;
        const char* kept;
    } cases[] = {
        {InputContent::Free, 0, "a\x16-1.", "a-1."},
        {InputContent::Free, 10, "Heads Up\r\n\tClub", "Heads Up  "},
        {InputContent::Free, 3, "äöüß", "äöü"},
        // No font has the second. The rest join, part and turn what is around them, and draw nothing.
        {InputContent::Free, 0, "a\U0001F973\u200D\u200B\u202Eb", "ab"},
        {InputContent::Integer, 0, "--1a.5-", "-15"},
        {InputContent::Decimal, 5, "-1.5.e25", "-1.52"},
    };
    field->Focus();
    for (const auto& c : cases) {
        field->content = c.content;
        field->characterLimit = c.limit;
        field->SetText(c.typed);
        EXPECT_EQ(field->GetText(), c.kept);
        field->SetText("");
        Play(InputScript().Type(c.typed));
        EXPECT_EQ(field->GetText(), c.kept);
    }
}

TEST_F(TextInputTest, KeysEditAtTheCaretAndTheLabelShowsTagsAsTyped)
{
    int changes = 0;
    field->onValueChanged.Add([&](const std::string&) { ++changes; });
    Play(InputScript().Type("lost").Tap("Field").Type("x<bé>"));
    const float caretAtEnd = At<Transform>("Caret")->Position().x;
    Play(InputScript().Press(Key::Left).Press(Key::Backspace).Type("r").Press(Key::Home).Press(Key::Delete));
    EXPECT_EQ(field->GetText(), "<br>");
    EXPECT_EQ(changes, 4);
    EXPECT_EQ(WithoutMarkup(At<Text>("Field")->GetText()), "<br>");
    EXPECT_FALSE(At<Text>("Hint")->IsEnabled());
    EXPECT_LT(At<Transform>("Caret")->Position().x, caretAtEnd - 40);

    At<Text>("Field")->SetStyle({.markup = false});
    field->SetText("1<2");
    EXPECT_EQ(At<Text>("Field")->GetLayout().characters.size(), 3u);
}

TEST_F(TextInputTest, EscapeTakesTheEditBack)
{
    Play(InputScript().Tap("Field").Type("a").Press(Key::Enter).Tap("Field").Type("b").Press(Key::Escape));
    EXPECT_EQ(TakeLog(), "[a][a]");
}

TEST_F(TextInputTest, EachEditEndsOnce)
{
    Play(InputScript().Tap("Field").Type("a").Press(Key::Enter).Type("lost").Tap({5, 5}));
    EXPECT_EQ(TakeLog(), "[a]");
    Play(InputScript().Tap("Field").Type("b").Tap({5, 5}));
    EXPECT_EQ(TakeLog(), "[ab]");

    field->Focus();
    Input::Feed(Key::Escape);
    stage.Frame();
    EXPECT_FALSE(Input::TakePress(Key::Escape));
    EXPECT_EQ(TakeLog(), "[ab]");

    field->Focus();
    field->Owner()->SetActive(false);
    field->Owner()->SetActive(true);
    EXPECT_EQ(TakeLog(), "[ab]");

    field->onEndEdit.Add([this](const std::string&) { field->Owner()->SetActive(false); });
    stage.Run(0.3);
    Play(InputScript().Tap("Field").Press(Key::Enter));
    EXPECT_EQ(TakeLog(), "[ab]");
}

} // namespace
} // namespace engine
