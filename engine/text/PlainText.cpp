#include "engine/text/PlainText.h"

#include "engine/base/Strings.h"
#include "engine/text/Font.h"
#include "engine/text/Markup.h"
#include "engine/text/Typeface.h"

#include <optional>

namespace engine {

namespace {

constexpr char32_t kFlagLetterA = 0x1F1E6;
constexpr char32_t kFlagLetterZ = 0x1F1FF;
constexpr char32_t kEmojiJoiner = 0x200D;
constexpr char32_t kEmojiStyle = 0xFE0F;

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
    return character != kEmojiJoiner && character != kEmojiStyle &&
           Font::Default()->TypefaceFor(character).Has(character);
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
