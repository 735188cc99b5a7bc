/*
 * Fills the patterns and scans the texts of times. FillTimePattern eats its pattern run by run,
 * leaving the meaning of most letters to the caller's `field`. TimeScanner moves one place through
 * its own trimmed copy of the text and remembers any failure until Succeeded is asked.
 */
#include "engine/base/TimeText.h"

#include "engine/base/NumberText.h"
#include "engine/base/Strings.h"
#include "engine/base/TimeSpan.h"

#include <algorithm>

namespace engine::detail {

namespace {

void AppendFraction(std::string& text, int64_t ticks, size_t count, bool keepZeros)
{
    std::string digits = ZeroPadded(ticks, 7).substr(0, count);
    if (!keepZeros)
        digits.erase(digits.find_last_not_of('0') + 1);
    // With F and no digits left, the dot goes too: "ss.FFF" gives "05" for five whole seconds.
    if (digits.empty() && text.ends_with('.'))
        text.pop_back();
    text += digits;
}

} // namespace

std::string FillTimePattern(std::string_view pattern, int64_t fractionTicks, const TimeField& field)
{
    std::string text;
    while (!pattern.empty()) {
        const char first = pattern.front();
        size_t length = std::min(pattern.find_first_not_of(first), pattern.size());
        if (first == '\\') {
            text += pattern.substr(1, 1);
            length = 2;
        } else if (first == '\'' || first == '"') {
            // The length counts both quotes. Without a closing one it is one more than what is
            // left, so the rest is copied and the removal below has to be capped.
            length = std::min(pattern.find(first, 1), pattern.size()) + 1;
            text += pattern.substr(1, length - 2);
        } else if (first == 'f' || first == 'F') {
            AppendFraction(text, fractionTicks, length, first == 'f');
        } else if (first != '%') {
            text += field(first, length).value_or(std::string(length, first));
        }
        pattern.remove_prefix(std::min(length, pattern.size()));
    }
    return text;
}

std::string ZeroPadded(int64_t number, int digits)
{
    return NumberText(number, std::string(digits, '0'));
}

TimeScanner::TimeScanner(std::string_view text)
    : m_text(Trim(text))
{}

bool TimeScanner::Skip(char character)
{
    const bool isNext = !AtEnd() && m_text[m_place] == character;
    m_place += isNext;
    return isNext;
}

int TimeScanner::Number(int minDigits, int maxDigits, int maxValue)
{
    int number = 0;
    int digits = 0;
    // Stops at maxDigits even if more digits follow; they are left for the next step, which then
    // usually fails.
    for (; digits < maxDigits && AtDigit(); ++digits)
        number = number * 10 + (m_text[m_place++] - '0');
    Require(digits >= minDigits && number <= maxValue);
    return number;
}

int64_t TimeScanner::Fraction()
{
    if (!Skip('.'))
        return 0;
    Require(AtDigit());
    int64_t ticks = 0;
    // ".25" gives 2 * 1,000,000 + 5 * 100,000 ticks. After seven digits the unit is 0, so further
    // ones are consumed but add nothing.
    for (int64_t unit = TimeSpan::kTicksPerSecond / 10; AtDigit(); unit /= 10)
        ticks += unit * (m_text[m_place++] - '0');
    return ticks;
}

} // namespace engine::detail
