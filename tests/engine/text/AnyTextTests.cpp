#include "engine/assets/Resources.h"
#include "engine/base/Strings.h"
#include "engine/text/ShapedText.h"
#include "engine/text/TextRenderer.h"
#include "tests/support/Soak.h"
#include "tests/support/Stage.h"

#include <gtest/gtest.h>

#include <random>

namespace engine {
namespace {

// Between the bars: parts of tags, flags and other emoji, joiners, marks, other directions and broken UTF-8.
constexpr std::string_view kPieces =
    "<|>|\"|=| | "
    "|\n|\r|\t|Home|run-|<br>|<lt>|<size=0>|<size=1e9>|<size=300%>|<size=nan>|</size>|<color=#0000>|<link=a>|"
    "</link>|<sprite=0>|<sprite=99999999999>|<sprite name=coin>|<sprite name=magnify>|<sprite name=../Terms>|"
    "\U0001F1E9|\U0001F1EA|\U0001F3F4\U000E0067|\U0001F44D\U0001F3FD|\uFFFF|\uFFFC|\u200D|\uFE0F|\u0301|\u00AD|\u2028|"
    "\u202E|ラン|랜덤|随机。|مرحبا|שלום|क्षि|น้ำ|\xFF|\xC0\x80|\xED\xA0\x80|\xF4\x90\x80\x80|\xE2\x82";

std::string RandomText(std::mt19937& random)
{
    static const std::vector<std::string> pieces = Split(kPieces, "|");
    std::string text;
    for (size_t left = random() % 24; left > 0; --left) {
        const size_t kind = random() % 8;
        if (kind == 0)
            text += static_cast<char>(random());
        else if (kind == 1)
            AppendCodePoint(text, static_cast<char32_t>(random() % 0x20000));
        else
            text += pieces[random() % pieces.size()];
    }
    return text;
}

TEST(AnyText, EveryCharacterCanBeWrapped)
{
    Stage stage;
    // The planes between these hold nothing but ideographs.
    for (const auto& [first, end] :
         {std::pair<char32_t, char32_t>{0, 0x20000}, {0xE0000, 0xE0200}, {0x10FF00, 0x110000}}) {
        std::string text;
        for (char32_t character = first; character < end; ++character)
            AppendCodePoint(text += character % 16 ? "" : " a", character);
        EXPECT_LE(ShapedText(text, {.size = 10, .markup = false}).Measure(100).x, 101);
    }
}

TEST(AnyText, SoakOfRandomTextsInRandomBoxes)
{
    Stage stage(Stage::Content::Shipped);
    const Ref<TextRenderer> label = stage.Add<TextRenderer>();
    const Ref<Font> fonts[] = {{}, Resources::Find<Font>("Display"), Resources::Find<Font>("Sentence")};
    constexpr float kLengths[] = {-5, 0, 1, 40, 150, 600};
    std::mt19937 random(14);

    for (long long round = 0; round < SoakCount(1500); ++round) {
        const std::string text = RandomText(random);
        const TextStyle style{.font = fonts[random() % 3],
                              .size = random() % 8 ? 20.f : 0.f,
                              .wrap = random() % 4 > 0,
                              .overflow = static_cast<TextOverflow>(random() % 3),
                              .outline = {random() % 2 ? Colors::kBlack : Colors::kClear, 0.08f, 4, 0.06f}};
        const Vector2 box{kLengths[random() % 6], kLengths[random() % 6]};

        for (const TextCharacter& character : ShapedText(text, style).LayOut({{}, box}, 1).characters) {
            ASSERT_LT(character.sourceIndex, std::ssize(text)) << round;
            ASSERT_TRUE(std::isfinite(character.quad.Max().x + character.quad.Max().y)) << round;
        }
        if (round % 20 == 0) {
            label->SetStyle(style);
            label->SetText(EscapeMarkup(text));
            label->GetSurface({});
        }
    }
}

} // namespace
} // namespace engine
