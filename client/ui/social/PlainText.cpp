#include "client/ui/social/PlainText.h"

#include "client/Prelude.h"
#include "engine/base/Strings.h"
#include "engine/text/Font.h"
#include "engine/text/Markup.h"
#include "engine/text/Typeface.h"

#include <optional>

namespace {

constexpr char32_t kFlagLetterA = 0x1F1E6;
constexpr char32_t kFlagLetterZ = 0x1F1FF;
constexpr char32_t kEmojiJoiner = 0x200D;
constexpr char32_t kEmojiStyle = 0xFE0F;

std::optional<char32_t> Drawable(char32_t character)
{
    if (character < U' ' || IsWhiteSpace(character))
        return U' ';
    if (character >= kFlagLetterA && character <= kFlagLetterZ)
        return U'A' + (character - kFlagLetterA);
    // Every font falls back on the default one.
    if (character == kEmojiJoiner || character == kEmojiStyle ||
        !Font::Default()->TypefaceFor(character).Has(character))
        return std::nullopt;
    return character;
}

} // namespace

std::string PlainText(std::string_view text, size_t mostCharacters)
{
    std::string plain;
    std::string_view rest = text;
    for (size_t count = 0; count < mostCharacters && !rest.empty(); ++count)
        if (const std::optional<char32_t> character = Drawable(TakeCodePoint(rest)))
            AppendCodePoint(plain, *character);
    if (IsBlank(plain) && !IsBlank(text))
        return "…";
    return EscapeMarkup(plain) + (rest.empty() ? "" : "…");
}
