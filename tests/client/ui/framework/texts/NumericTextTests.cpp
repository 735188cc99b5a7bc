#include "client/spare/TextHelpers.h"
#include "client/ui/framework/texts/FormattedIntText.h"
#include "client/ui/framework/texts/TimerText.h"
#include "engine/base/TemporaryFolder.h"
#include "engine/localisation/Translations.h"
#include "engine/text/Localiser.h"
#include "tests/client/ui/framework/WidgetTest.h"

namespace {

using NumericTexts = WidgetTest;

constexpr auto kTwoLanguages = "Key,English [en],German [de]\n"
                               "TIMER_FORMAT_MINUTES,{0}m,{0}Min\nTIMER_FORMAT_SECONDS,{0}s,{0}Sek\n"
                               "WINS,{0} wins,{0} Siege\n";

struct LayoutCounter : FormattedIntText {
    void Measure(Axis axis) override { layouts += axis == Axis::Horizontal; }

    int layouts = 0;
};

Rect QuadOf(const Text& text, size_t index)
{
    const std::vector<Vertex>& vertices = text.Vertices().vertices;
    return Rect::FromMinMax(vertices.at(4 * index).position.XY(), vertices.at(4 * index + 2).position.XY());
}

TEST_F(NumericTexts, ATimerWritesEachSpanInItsShape)
{
    const struct {
        const char* span;
        TimerOptions options;
        const char* shown;
    } cases[] = {
        {"05:03:00", {.precision = 0, .zeroPad = true}, "05h 03m 00s"},
        {"00:10:00", {}, "10m 0s"},
        {"00:09:59", {}, "9m 59s"},
        {"00:00:00", {}, "0s"},
        {"2.05:17:30", {.precision = 0}, "2d 5h 17m"},
        {"2.05:17:30", {}, "2d 5h"},
        {"123.05:17:30", {.precision = 1}, "123d"},
        {"4321.00:00:00", {.zeroPad = true}, "4321d 00h"},
        {"20000.00:00:00", {.precision = 1}, "9999d"},
        {"14:26:07", {.formatStringForTimeSpan = "hh\\:mm\\:ss"}, "14:26:07"},
        {"14:26:07", {}, "14h 26m"},
        {"00:01:02",
         {.formatStringForFinalResult = "Top 8 in <color=#F80>{0}</color>"},
         "Top 8 in <color=#F80>1m 2s</color>"},
    };
    const auto timer = Show<TimerText>(R"({"template": "Timer"})");
    for (const auto& [span, options, shown] : cases) {
        timer->SetTime(TimeSpan::Parse(span), options);
        stage.Frame();
        EXPECT_EQ(timer->GetText(), shown);
    }
}

TEST_F(NumericTexts, IntegersGoWhereverTheFormatNamesThem)
{
    const auto text = Show<ProgressText>(R"({"look": "Label", "ProgressText": {}})");
    text->SetFormat("", -45, 0);
    EXPECT_EQ(text->GetText(), "-45 0");
    text->SetFormat("{1} of {0}, {1}", INT64_MIN, 1234567890123);
    EXPECT_EQ(text->GetText(), "1234567890123 of -9223372036854775808, 1234567890123");
    text->SetProgress(3, 12, true);
    EXPECT_EQ(text->GetText(), "3 / 12");
    text->SetProgress(5, 3, false, "", true);
    EXPECT_EQ(text->GetText(), "5/3");
    text->SetText("Max");
    stage.Frame();
    EXPECT_EQ(text->Vertices().vertices.size(), 2 * 3 * 4u) << "three letters with their outlines";
}

TEST_F(NumericTexts, ABadValueIsLoggedAndLeavesTheText)
{
    const auto progress = Show<ProgressText>(R"({"Text": "kept", "ProgressText": {}})");
    const auto timer = Show<TimerText>(R"({"Text": "kept", "TimerText": {}})");
    progress->SetProgress(5, 3);
    timer->SetTime(TimeSpan::FromSeconds(-1));
    timer->SetTime(TimeSpan(), {.prettyFormatDelegate = nullptr});
    EXPECT_EQ(stage.TakeErrors(), (Texts{"Not a valid progress value pairs", "TimeSpan return negative values",
                                         "No suitable way to format timespan"}));
    EXPECT_EQ(progress->GetText() + timer->GetText(), "keptkept");
}

TEST_F(NumericTexts, OnlyANewShapeCostsALayout)
{
    const auto text = Show(R"({"SizeFitter": {"width": "Preferred"}})")->Owner()->AddComponent<LayoutCounter>();
    text->SetFormat("", 123);
    stage.Frame(2);
    const float width = text->GetRectTransform()->Size().x;
    const Vector4 firstGlyph = text->Vertices().vertices[0].uv;

    text->layouts = 0;
    text->SetFormat("", 456);
    stage.Frame();
    EXPECT_EQ(text->layouts, 0);
    EXPECT_NE(text->Vertices().vertices[0].uv, firstGlyph);

    text->SetFormat("", 1000);
    stage.Frame();
    EXPECT_GT(text->GetRectTransform()->Size().x, width);
}

TEST_F(NumericTexts, ANarrowDigitAndItsOutlineStandInTheMiddleOfAnEight)
{
    const auto text = Show<FormattedIntText>(R"({"look": "Giant", "size": [600, 200], "FormattedIntText": {}})");
    for (const auto& [format, fontSize] : {std::pair{"{0}", 124.f}, {"{0}", 80.f}, {"<size=50%>{0}", 80.f}}) {
        text->SetFontSize(fontSize);
        text->SetFormat(format, 88);
        stage.Frame();
        const Rect eight = QuadOf(*text, 2);
        const Rect neighbour = QuadOf(*text, 3);
        EXPECT_LT(Distance(eight.Max(), text->GetLayout().characters[0].quad.Max()), 1);

        text->SetFormat(format, 18);
        stage.Frame();
        for (const size_t outlineOrLetter : {0, 2})
            EXPECT_NEAR(QuadOf(*text, outlineOrLetter).Center().x, eight.Center().x, 1);
        EXPECT_LT(QuadOf(*text, 2).size.x, eight.size.x * 0.8f);
        EXPECT_NEAR(QuadOf(*text, 2).Center().y, eight.Center().y, 2);
        EXPECT_EQ(QuadOf(*text, 3), neighbour);
    }
}

TEST_F(NumericTexts, AnotherLanguageWritesThemAnew)
{
    Translations::ReplaceTable(kTwoLanguages);
    const auto timer = Show<TimerText>(R"({"TimerText": {}, "Localiser": {}})");
    const auto wins = Show<FormattedIntText>(R"({"FormattedIntText": {}, "Localiser": {}})");
    const std::function<void()> showWins = [&] { wins->SetFormat(Translations::Text("WINS"), 7, showWins); };
    showWins();
    timer->SetTime(TimeSpan::FromSeconds(62));

    Translations::SetCurrentLanguage("German");
    EXPECT_EQ(timer->GetText(), "1Min 2Sek");
    EXPECT_EQ(wins->GetText(), "7 Siege");
}

using TextHelpers = WidgetTest;

TEST_F(TextHelpers, CopiesAndShadowsFollowAFilledTerm)
{
    Translations::ReplaceTable(kTwoLanguages);
    Show(R"({"name": "All", "children": [
        {"id": "source", "look": "Title", "FillLocalizedFormatText": {"inputLoc": "WINS", "formatStrings": ["3"]},
         "TextCustomizedShadow": {"shadowText": "#shadow"}},
        {"id": "shadow", "Text": {}},
        {"id": "copy", "Text": {}, "TextCopy": {"sourceText": "#source", "copyProperties": true}}]})");
    stage.Frame(2);
    EXPECT_EQ(Find<Text>("All/shadow")->GetText(), "3 wins");
    EXPECT_EQ(Find<Text>("All/shadow")->FontSize(), 36);
    EXPECT_EQ(Find<Text>("All/copy")->GetText(), "3 wins");
    EXPECT_EQ(Find<Text>("All/copy")->FontSize(), 60);
}

TEST_F(TextHelpers, ASystemFontCountsOnlyIfItAddsACharacter)
{
    const TemporaryFolder folder;
    const auto install = [&](std::string_view real, std::string_view as) {
        const Texts files = Font::SystemFiles();
        const auto link = folder.Path() / as;
        std::filesystem::create_symlink(
            *std::ranges::find_if(files, [&](const std::string& file) { return file.ends_with(real); }), link);
        return link.string();
    };
    const std::string asian = install("wqy-microhei.ttc", "DroidSans.ttc");
    const std::string bold = install("DejaVuSans-Bold.ttf", "Roboto-Bold.ttf");
    const std::string regular = install("DejaVuSans.ttf", "Roboto-Regular.ttf");

    EXPECT_EQ(SysFontInitializer::ChooseFonts({asian, regular, bold}), (Texts{bold, asian}));
    EXPECT_EQ(SysFontInitializer::ChooseFonts({regular}), Texts{regular});
    EXPECT_EQ(stage.TakeErrors(), Texts{"Did not find all characters"});
}

} // namespace
