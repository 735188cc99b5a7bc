/*
 * Converts between UTF-8, code points and UTF-16, and builds case mapping, trimming, splitting and
 * number reading on top. Characters are read by TakeCodePoint, which shortens a view by one
 * character, and written by AppendCodePoint, so malformed input turns into kReplacementCharacter
 * instead of an error. The trimming helpers pass on views into the caller's text, which the public
 * Trim functions copy at the end.
 */
#include "engine/base/Strings.h"

#include "engine/base/Error.h"

#include <locale.h>
#include <wctype.h>

#include <algorithm>
#include <bit>
#include <charconv>

namespace engine {

namespace {

constexpr char32_t kFirstHighSurrogate = 0xD800;
constexpr char32_t kFirstLowSurrogate = 0xDC00;
constexpr char32_t kAfterSurrogates = 0xE000;
constexpr char32_t kFirstPaired = 0x10000;

bool IsCharacter(char32_t code)
{
    return code < kFirstHighSurrogate || (code >= kAfterSurrogates && code <= 0x10FFFF);
}

// The C library's Unicode tables, without the rules of any language.
locale_t NeutralLocale()
{
    // Made once and kept for the whole run. A failed attempt leaves null here, so each later call
    // throws too.
    static const locale_t locale = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    if (!locale)
        throw Error("The locale C.UTF-8 is not installed");
    return locale;
}

std::string ChangeCase(std::string_view text, wint_t (*change)(wint_t, locale_t))
{
    std::string changed;
    // One code point goes in and one comes out, so a letter whose other case takes two letters
    // cannot grow. The number of bytes may still change, so the result is built anew.
    while (!text.empty())
        AppendCodePoint(changed, change(TakeCodePoint(text), NeutralLocale()));
    return changed;
}

std::string_view WithoutLeadingSpace(std::string_view text)
{
    // `rest` runs one character ahead and `text` catches up only after white space, so the first
    // other character stays in the result.
    for (std::string_view rest = text; !rest.empty() && IsWhiteSpace(TakeCodePoint(rest));)
        text = rest;
    return text;
}

std::string_view WithoutTrailingSpace(std::string_view text)
{
    // The text is decoded from the front, noting where the last character that is not white space
    // ended: "a b " gives 1, then 3, and the final space leaves 3.
    size_t length = 0;
    for (std::string_view rest = text; !rest.empty();) {
        if (!IsWhiteSpace(TakeCodePoint(rest)))
            length = text.size() - rest.size();
    }
    return text.substr(0, length);
}

} // namespace

std::string ToUpper(std::string_view text)
{
    return ChangeCase(text, towupper_l);
}

std::string ToLower(std::string_view text)
{
    return ChangeCase(text, towlower_l);
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b)
{
    return ToUpper(a) == ToUpper(b);
}

bool ContainsText(std::string_view text, std::string_view part)
{
    return text.find(part) != text.npos;
}

std::string Replace(std::string_view text, std::string_view from, std::string_view to)
{
    // Relies on Split keeping empty parts by default: "a,,b" is three parts and so gets both
    // separators back.
    return Join(Split(text, from), to);
}

bool IsWhiteSpace(char32_t code)
{
    constexpr std::u32string_view kOthers = U" \x85\u00A0\u1680\u2028\u2029\u202F\u205F\u3000";
    return (code >= '\t' && code <= '\r') || (code >= 0x2000 && code <= 0x200A) || kOthers.find(code) != kOthers.npos;
}

bool IsBlank(std::string_view text)
{
    return WithoutLeadingSpace(text).empty();
}

std::string Trim(std::string_view text)
{
    return TrimEnd(WithoutLeadingSpace(text));
}

std::string TrimStart(std::string_view text)
{
    return std::string(WithoutLeadingSpace(text));
}

std::string TrimEnd(std::string_view text)
{
    return std::string(WithoutTrailingSpace(text));
}

std::string_view WithoutByteOrderMark(std::string_view text)
{
    constexpr std::string_view kMark = "\xEF\xBB\xBF";
    return text.starts_with(kMark) ? text.substr(kMark.size()) : text;
}

std::vector<std::string> Split(std::string_view text, std::string_view separator, EmptyParts emptyParts)
{
    std::vector<std::string> parts;
    while (true) {
        // An empty separator would be found at 0 and the loop would not advance, so it counts as
        // not found and the whole text is one part.
        const size_t end = separator.empty() ? text.npos : text.find(separator);
        if (const std::string_view part = text.substr(0, end); !part.empty() || emptyParts == EmptyParts::Keep)
            parts.emplace_back(part);
        if (end == text.npos)
            return parts;
        text.remove_prefix(end + separator.size());
    }
}

template<class Number>
std::optional<Number> TryParseNumber(std::string_view text)
{
    text = WithoutTrailingSpace(WithoutLeadingSpace(text));
    // from_chars takes a minus but no plus. "+-5" keeps its plus here and so fails there.
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);
    // Words such as "inf" and "nan" are no decimal numbers.
    if (text.find_first_not_of("0123456789+-.eE") != text.npos)
        return std::nullopt;
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Both tests are needed: the error covers empty and out-of-range input, the end covers
    // leftovers such as ".5" when "1.5" is read as an int.
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

template<class Number>
Number ParseNumber(std::string_view text)
{
    if (const std::optional<Number> number = TryParseNumber<Number>(text))
        return *number;
    throw FormatError("'" + std::string(text) + "' is not a number of the expected kind and range");
}

template std::optional<int> TryParseNumber(std::string_view);
template std::optional<int64_t> TryParseNumber(std::string_view);
template std::optional<uint32_t> TryParseNumber(std::string_view);
template std::optional<uint64_t> TryParseNumber(std::string_view);
template std::optional<float> TryParseNumber(std::string_view);
template std::optional<double> TryParseNumber(std::string_view);
template int ParseNumber(std::string_view);
template int64_t ParseNumber(std::string_view);
template uint32_t ParseNumber(std::string_view);
template uint64_t ParseNumber(std::string_view);
template float ParseNumber(std::string_view);
template double ParseNumber(std::string_view);

std::optional<bool> TryParseBool(std::string_view text)
{
    const std::string word = ToLower(Trim(text));
    return word == "true" || word == "false" ? std::optional(word == "true") : std::nullopt;
}

char32_t TakeCodePoint(std::string_view& text)
{
    const auto lead = static_cast<uint8_t>(text.front());
    text.remove_prefix(1);
    // The leading one bits give the length of the sequence: none for ASCII, two to four for a lead
    // byte. A single one marks a continuation byte with no lead before it.
    const int length = std::countl_one(lead);
    if (length == 0)
        return lead;
    if (length == 1 || length > 4)
        return kReplacementCharacter;

    // For 0xC3 0xA9 the mask is 0x1F, which leaves 3, and 3 << 6 | 0x29 is 0xE9.
    char32_t code = lead & (0x7F >> length);
    for (int taken = 1; taken < length; ++taken) {
        // The byte that does not fit is not removed, so it starts the next character: 0xE2 0x41
        // gives the replacement and then "A".
        if (text.empty() || (text.front() & 0xC0) != 0x80)
            return kReplacementCharacter;
        code = code << 6 | (text.front() & 0x3F);
        text.remove_prefix(1);
    }
    // Refuses overlong forms: 0xC0 0x80 decodes to 0, below the 0x80 that two bytes must reach.
    constexpr char32_t kSmallestOfLength[] = {0, 0, 0x80, 0x800, kFirstPaired};
    return code >= kSmallestOfLength[length] && IsCharacter(code) ? code : kReplacementCharacter;
}

void AppendCodePoint(std::string& text, char32_t code)
{
    if (!IsCharacter(code))
        code = kReplacementCharacter;
    constexpr uint8_t kLeadMarks[] = {0x00, 0xC0, 0xE0, 0xF0};
    // Each limit reached adds a byte: U+20AC has two following its lead and comes out as 0xE2 0x82
    // 0xAC.
    int following = (code >= 0x80) + (code >= 0x800) + (code >= kFirstPaired);
    text += static_cast<char>(kLeadMarks[following] | code >> 6 * following);
    while (following-- > 0)
        text += static_cast<char>(0x80 | (code >> 6 * following & 0x3F));
}

std::u32string ToCodePoints(std::string_view text)
{
    std::u32string codes;
    while (!text.empty())
        codes += TakeCodePoint(text);
    return codes;
}

std::string FromCodePoints(std::u32string_view codes)
{
    std::string text;
    for (char32_t code : codes)
        AppendCodePoint(text, code);
    return text;
}

std::u16string ToUtf16(std::string_view text)
{
    std::u16string units;
    for (char32_t code : ToCodePoints(text)) {
        if (code < kFirstPaired) {
            units += static_cast<char16_t>(code);
        } else {
            // U+1F600 becomes 0xD83D 0xDE00. The low half needs no subtraction, as 0x10000 has
            // none of the lowest ten bits set.
            units += static_cast<char16_t>(kFirstHighSurrogate + ((code - kFirstPaired) >> 10));
            units += static_cast<char16_t>(kFirstLowSurrogate + (code & 0x3FF));
        }
    }
    return units;
}

std::string FromUtf16(std::u16string_view units)
{
    std::string text;
    for (size_t place = 0; place < units.size(); ++place) {
        char32_t code = units[place];
        const char32_t next = place + 1 < units.size() ? units[place + 1] : 0;
        // A half without its partner goes on to AppendCodePoint, which replaces it. The 0 used
        // after the last unit fails the test for a low half.
        if ((code & ~0x3FF) == kFirstHighSurrogate && (next & ~0x3FF) == kFirstLowSurrogate) {
            code = kFirstPaired + ((code & 0x3FF) << 10 | (next & 0x3FF));
            ++place;
        }
        AppendCodePoint(text, code);
    }
    return text;
}

} // namespace engine
