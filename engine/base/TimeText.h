#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

// What the texts of dates and of spans share.
namespace engine::detail {

// The text for a run of one letter; none if the letter stands for nothing.
using TimeField = std::function<std::optional<std::string>(char letter, int count)>;

// Writes quotes, escapes and the fraction of a second itself, and asks `field` for all else.
std::string FillTimePattern(std::string_view pattern, int64_t fractionTicks, const TimeField& field);
std::string ZeroPadded(int64_t number, int digits);

// Reads a text from the left. It goes on after a mismatch, so that a parser need only ask once, at its end.
class TimeScanner {
public:
    explicit TimeScanner(std::string_view text);

    bool Skip(char);
    void Require(bool condition) { m_failed |= !condition; }
    void Expect(char character) { Require(Skip(character)); }
    int Number(int minDigits, int maxDigits, int maxValue);
    // The ticks of ".fffffff" if that comes next; further digits are cut.
    int64_t Fraction();

    bool AtEnd() const { return m_place == m_text.size(); }
    bool Succeeded() const { return AtEnd() && !m_failed; }

private:
    bool AtDigit() const { return !AtEnd() && m_text[m_place] >= '0' && m_text[m_place] <= '9'; }

    std::string m_text;
    size_t m_place = 0;
    bool m_failed = false;
};

} // namespace engine::detail
