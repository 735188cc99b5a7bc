#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Texts are UTF-8, and nothing here depends on the device's language.
namespace engine {

// Letter by letter, in every script that has cases.
std::string ToUpper(std::string_view);
std::string ToLower(std::string_view);
bool EqualsIgnoringCase(std::string_view, std::string_view);

bool ContainsText(std::string_view text, std::string_view part);
// Every occurrence, from the left; what was put in is not searched again. An empty `from` changes nothing.
std::string Replace(std::string_view text, std::string_view from, std::string_view to);

bool IsWhiteSpace(char32_t);
// Empty, or nothing but white space.
bool IsBlank(std::string_view);
std::string Trim(std::string_view);
std::string TrimStart(std::string_view);
std::string TrimEnd(std::string_view);
std::string_view WithoutByteOrderMark(std::string_view);

enum class EmptyParts { Keep, Drop };

// With the empty parts kept, n separators give n + 1 parts, and the empty text gives one.
std::vector<std::string> Split(std::string_view text, std::string_view separator, EmptyParts = EmptyParts::Keep);

// For any range of texts.
template<class Texts = std::initializer_list<std::string_view>>
std::string Join(const Texts& texts, std::string_view separator)
{
    std::string joined;
    std::string_view before;
    for (const auto& text : texts) {
        joined.append(before).append(text);
        before = separator;
    }
    return joined;
}

// A decimal number with an optional sign and white space around it; none if it is anything else or does not fit.
// `Number` is int, int64_t, uint32_t, uint64_t, float or double.
template<class Number>
std::optional<Number> TryParseNumber(std::string_view);
// Raises a FormatError instead.
template<class Number>
Number ParseNumber(std::string_view);
// "true" or "false" in any case.
std::optional<bool> TryParseBool(std::string_view);

// What is not valid in its encoding becomes this.
inline constexpr char32_t kReplacementCharacter = 0xFFFD;

// Removes the first character from a text that is not empty and returns it.
char32_t TakeCodePoint(std::string_view& text);
void AppendCodePoint(std::string& text, char32_t);
std::u32string ToCodePoints(std::string_view);
std::string FromCodePoints(std::u32string_view);
std::u16string ToUtf16(std::string_view);
std::string FromUtf16(std::u16string_view);

} // namespace engine
