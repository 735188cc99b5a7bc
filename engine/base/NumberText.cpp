#include "engine/base/NumberText.h"

#include "engine/base/Error.h"
#include "engine/base/Strings.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>

namespace engine {

namespace {

// The value 0.<digits> × 10^point. Rounding the digits and not the binary value makes 2.675 give 2.68, as it reads.
struct Decimal {
    bool negative = false;
    // Without zeros at either end; empty for 0.
    std::string digits;
    int point = 0;

    bool IsZero() const { return digits.empty(); }
    std::string Sign() const { return negative && !IsZero() ? "-" : ""; }
    char Digit(int place) const { return place >= 0 && place < std::ssize(digits) ? digits[place] : '0'; }

    std::string Whole(int minDigits) const
    {
        std::string text;
        for (int place = point - std::max(IsZero() ? 0 : point, minDigits); place < point; ++place)
            text += Digit(place);
        return text;
    }

    std::string Fraction(int minDigits) const
    {
        std::string text;
        for (int place = point; place < point + minDigits || (!IsZero() && place < std::ssize(digits)); ++place)
            text += Digit(place);
        return text;
    }

    void DropTrailing(char digit) { digits.erase(digits.find_last_not_of(digit) + 1); }

    void RoundAt(int decimals)
    {
        const bool up = Digit(point + decimals) >= '5';
        digits.resize(std::clamp<int>(point + decimals, 0, digits.size()));
        DropTrailing(up ? '9' : '0');
        if (up && digits.empty()) {
            digits = "1";
            ++point;
        } else if (up) {
            ++digits.back();
        }
    }
};

// Any further digit is the noise of the binary form.
template<class Real>
constexpr int kSignificantDigits = std::is_same_v<Real, float> ? 7 : 15;

template<class Number>
Decimal ToDecimal(Number number)
{
    char buffer[32];
    char* end;
    if constexpr (std::is_integral_v<Number>)
        end = std::to_chars(buffer, std::end(buffer), number).ptr;
    else
        end = std::to_chars(buffer, std::end(buffer), number, std::chars_format::scientific,
                            kSignificantDigits<Number> - 1)
                  .ptr;

    char* exponent = std::find(buffer, end, 'e');
    Decimal decimal{.negative = buffer[0] == '-'};
    std::copy_if(buffer, exponent, std::back_inserter(decimal.digits), [](char c) { return c >= '0'; });
    decimal.point = exponent == end ? decimal.digits.size() : ParseNumber<int>({exponent + 1, end}) + 1;
    decimal.DropTrailing('0');
    return decimal;
}

std::string AfterPoint(const std::string& fraction)
{
    return fraction.empty() ? "" : "." + fraction;
}

std::string GeneralText(Decimal number)
{
    const int exponent = number.point - 1;
    std::string suffix;
    if (exponent < -4 || exponent >= 15) {
        number.point = 1;
        suffix = (exponent < 0 ? "E-" : "E+") + ToDecimal(exponent).Whole(2);
    }
    return number.Sign() + number.Whole(1) + AfterPoint(number.Fraction(0)) + suffix;
}

// One section of a custom pattern, such as "+#,##0.0#%".
class Picture {
public:
    explicit Picture(std::string_view pattern)
    {
        char quote = 0;
        for (size_t place = 0; place < pattern.size(); ++place) {
            const char c = pattern[place];
            if (quote ? c == quote : c == '\'' || c == '"')
                quote = quote ? 0 : c;
            else if (!quote && c == '\\' && place + 1 < pattern.size())
                CurrentText() += pattern[++place];
            else if (quote || !ReadSymbol(c))
                CurrentText() += c;
        }
    }

    Decimal Rounded(Decimal number) const
    {
        number.point += m_shift;
        number.RoundAt(m_fraction.size());
        return number;
    }

    // Without a sign.
    std::string Draw(const Decimal& rounded) const
    {
        return m_prefix + DrawWhole(rounded.Whole(m_minWhole)) + DrawFraction(rounded.Fraction(m_minFraction));
    }

private:
    std::string& CurrentText()
    {
        return !m_fraction.empty() ? m_fraction.back() : !m_whole.empty() ? m_whole.back() : m_prefix;
    }

    bool ReadSymbol(char c)
    {
        const bool isDigit = c == '0' || c == '#';
        if (isDigit && m_afterPoint) {
            m_fraction.emplace_back();
            m_minFraction = c == '0' ? m_fraction.size() : m_minFraction;
        } else if (isDigit) {
            m_whole.emplace_back();
            m_minWhole += c == '0' || m_minWhole > 0;
        }
        m_afterPoint |= c == '.';
        m_grouped |= c == ',' && !m_afterPoint;
        m_shift += c == '%' ? 2 : 0;
        return isDigit || c == '.' || c == ',';
    }

    // Digits and their places are counted from the right; the first place takes the digits that are left over.
    std::string DrawWhole(const std::string& digits) const
    {
        std::string text;
        if (m_whole.empty() && !m_afterPoint)
            return text;
        for (size_t left = std::max(digits.size(), m_whole.size()); left > 0; --left) {
            if (left <= digits.size()) {
                text += digits[digits.size() - left];
                if (m_grouped && left > 1 && left % 3 == 1)
                    text += ',';
            }
            if (left <= m_whole.size())
                text += m_whole[m_whole.size() - left];
        }
        return text;
    }

    std::string DrawFraction(const std::string& digits) const
    {
        std::string text = digits.empty() ? "" : ".";
        for (size_t place = 0; place < m_fraction.size(); ++place)
            text += (place < digits.size() ? digits.substr(place, 1) : "") + m_fraction[place];
        return text;
    }

    std::string m_prefix;
    // For each place of a digit, the plain text that follows it.
    std::vector<std::string> m_whole;
    std::vector<std::string> m_fraction;
    int m_minWhole = 0;
    int m_minFraction = 0;
    int m_shift = 0;
    bool m_afterPoint = false;
    bool m_grouped = false;
};

std::string PictureText(const Decimal& number, std::string_view pattern)
{
    std::vector<std::string> sections = Split(pattern, ";");
    sections.resize(3);
    const bool ownSign = number.negative && !sections[1].empty();
    const Picture picture(sections[ownSign ? 1 : 0]);
    const Decimal rounded = picture.Rounded(number);
    if (rounded.IsZero())
        return Picture(sections[sections[2].empty() ? 0 : 2]).Draw(rounded);
    return (ownSign ? "" : rounded.Sign()) + picture.Draw(rounded);
}

// A letter and up to two digits, such as "N0".
struct NamedPattern {
    char letter;
    std::optional<int> count;

    static std::optional<NamedPattern> From(std::string_view pattern)
    {
        if (pattern.empty())
            return NamedPattern{'G'};
        const bool isNamed = pattern.size() <= 3 && std::isalpha(static_cast<uint8_t>(pattern[0])) &&
                             pattern.find_first_not_of("0123456789", 1) == pattern.npos;
        if (!isNamed)
            return std::nullopt;
        return NamedPattern{static_cast<char>(std::toupper(pattern[0])), TryParseNumber<int>(pattern.substr(1))};
    }
};

std::string HexText(uint64_t number, size_t minDigits)
{
    char buffer[16];
    const std::string digits(buffer, std::to_chars(buffer, std::end(buffer), number, 16).ptr);
    return std::string(std::max(minDigits, digits.size()) - digits.size(), '0') + digits;
}

template<class Number>
std::string TextOf(Number number, std::string_view pattern)
{
    if (!std::isfinite(number))
        return std::isnan(number) ? "NaN" : number > 0 ? "Infinity" : "-Infinity";

    const Decimal decimal = ToDecimal(number);
    const std::optional<NamedPattern> named = NamedPattern::From(pattern);
    if (!named)
        return PictureText(decimal, pattern);

    const bool isGeneral = named->letter == 'G' && !named->count;
    if constexpr (std::is_integral_v<Number>) {
        if (isGeneral || named->letter == 'D')
            return decimal.Sign() + decimal.Whole(std::max(named->count.value_or(1), 1));
        if (named->letter == 'X') {
            const std::string digits = HexText(number, named->count.value_or(1));
            return pattern[0] == 'X' ? ToUpper(digits) : digits;
        }
    }
    if (isGeneral)
        return GeneralText(decimal);

    const std::string decimals = "." + std::string(named->count.value_or(2), '0');
    switch (named->letter) {
    case 'F':
        return PictureText(decimal, "0" + decimals);
    case 'N':
        return PictureText(decimal, "#,##0" + decimals);
    case 'P':
        return PictureText(decimal, "#,##0" + decimals + "%");
    }
    throw FormatError("'" + std::string(pattern) + "' is not a pattern for the number " + GeneralText(decimal));
}

} // namespace

std::string NumberText(int64_t number, std::string_view pattern)
{
    return TextOf(number, pattern);
}

std::string NumberText(uint64_t number, std::string_view pattern)
{
    return TextOf(number, pattern);
}

std::string NumberText(float number, std::string_view pattern)
{
    return TextOf(number, pattern);
}

std::string NumberText(double number, std::string_view pattern)
{
    return TextOf(number, pattern);
}

} // namespace engine
