#include "engine/text/PlainText.h"

#include "engine/base/Strings.h"
#include "engine/text/Font.h"
#include "engine/text/Markup.h"
#include "engine/text/Typeface.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace engine {

namespace {

constexpr char32_t kFlagLetterA = 0x1F1E6;
constexpr char32_t kFlagLetterZ = 0x1F1FF;

// Each from the first to the last: what joins, hyphenates, turns the direction of writing or chooses a style.
constexpr std::pair<char32_t, char32_t> kInvisible[] = {{0xAD, 0xAD},     {0x200B, 0x200F}, {0x2028, 0x202E},
                                                        {0x2060, 0x206F}, {0x2800, 0x2800}, {0xFE00, 0xFE0F},
                                                        {0xFEFF, 0xFEFF}};

bool IsInvisible(char32_t character)
{
    return std::ranges::any_of(
        kInvisible, [character](const auto& range) { return character >= range.first && character <= range.second; });
}

std::optional<char32_t> Shown(char32_t character)
{
    if (character < U' ' || IsWhiteSpace(character))
        return U' ';
    if (character >= kFlagLetterA && character <= kFlagLetterZ)
        return U'A' + (character - kFlagLetterA);
    return IsDrawable(character) ? std::optional(character) : std::nullopt;
}

} // namespace

bool IsDrawable(char32_t character)
{
    // Every font falls back on the default one.
    return !IsInvisible(character) && Font::Default()->TypefaceFor(character).Has(character);
}

std::string PlainText(std::string_view text, size_t mostCharacters)
{
    std::string plain;
    std::string_view rest = text;
    for (size_t count = 0; count < mostCharacters && !rest.empty(); ++count)
        if (const std::optional<char32_t> character = Shown(TakeCodePoint(rest)))
            AppendCodePoint(plain, *character);
    if (IsBlank(plain) && !IsBlank(text))
        return "…";
    return EscapeMarkup(plain) + (rest.empty() ? "" : "…");
}

} // namespace engine
