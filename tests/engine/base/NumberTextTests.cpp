/*
 * Checks number formatting with custom patterns and with short ones such as N0, F2 or D10. The
 * first test sets nine numbers against each pattern, column by column. The second shows that
 * float, double and integer arguments each keep a precision of their own before a pattern applies.
 */
#include "engine/base/Error.h"
#include "engine/base/NumberText.h"

#include <gmock/gmock.h>

#include <cmath>

namespace engine {
namespace {

TEST(NumberText, EveryPatternRoundsHalvesAwayFromZero)
{
    const double numbers[] = {0, -0.5, 0.5, 1.5, 2.5, -0.001, 0.125, 999.995, -1234567.891};
    // A # leaves out a zero that 0 would keep, so 0 under #,## gives empty text. A number that
    // rounds to zero loses its minus sign and takes the third section, so -0.001 gives even. P2
    // multiplies by 100 first, turning 0.125 into 12.50%.
    const std::pair<const char*, std::vector<std::string>> cases[] = {
        {"", {"0", "-0.5", "0.5", "1.5", "2.5", "-0.001", "0.125", "999.995", "-1234567.891"}},
        {"#,##", {"", "-1", "1", "2", "3", "", "", "1,000", "-1,234,568"}},
        {"#,##0", {"0", "-1", "1", "2", "3", "0", "0", "1,000", "-1,234,568"}},
        {"N0", {"0", "-1", "1", "2", "3", "0", "0", "1,000", "-1,234,568"}},
        {"0.", {"0", "-1", "1", "2", "3", "0", "0", "1000", "-1234568"}},
        {"0.#", {"0", "-0.5", "0.5", "1.5", "2.5", "0", "0.1", "1000", "-1234567.9"}},
        {"0.##", {"0", "-0.5", "0.5", "1.5", "2.5", "0", "0.13", "1000", "-1234567.89"}},
        {"0.00", {"0.00", "-0.50", "0.50", "1.50", "2.50", "0.00", "0.13", "1000.00", "-1234567.89"}},
        {"F2", {"0.00", "-0.50", "0.50", "1.50", "2.50", "0.00", "0.13", "1000.00", "-1234567.89"}},
        {".000", {".000", "-.500", ".500", "1.500", "2.500", "-.001", ".125", "999.995", "-1234567.891"}},
        {"P2",
         {"0.00%", "-50.00%", "50.00%", "150.00%", "250.00%", "-0.10%", "12.50%", "99,999.50%", "-123,456,789.10%"}},
        {"+0;(0);even", {"even", "(1)", "+1", "+2", "+3", "even", "even", "+1000", "(1234568)"}},
    };
    for (const auto& [pattern, expected] : cases) {
        std::vector<std::string> texts;
        for (double number : numbers)
            texts.push_back(NumberText(number, pattern));
        EXPECT_EQ(texts, expected) << pattern;
    }
}

TEST(NumberText, EachTypeKeepsItsOwnPrecision)
{
    // A float counts with seven significant digits and a double with fifteen: 0.29 * 100 is stored
    // slightly below 29 but reads 29, and 2.675f, also stored slightly low, still rounds up to
    // 2.68. D10 counts digits without the minus sign. In the last pattern the surplus digits go to
    // the first group, so 12345 splits into 123 and 45.
    const std::pair<std::string, const char*> cases[] = {
        {NumberText(0.3f * 100), "30"},
        {NumberText(0.29 * 100), "29"},
        {NumberText(2.0f / 3), "0.6666667"},
        {NumberText(2.0 / 3), "0.666666666666667"},
        {NumberText(0.3f * 100, "0.########"), "30"},
        {NumberText(0.1f), "0.1"},
        {NumberText(2.675f, "F2"), "2.68"},
        {NumberText(-0.0), "0"},
        {NumberText(0.0001), "0.0001"},
        {NumberText(0.000015), "1.5E-05"},
        {NumberText(-1e20), "-1E+20"},
        {NumberText(-HUGE_VAL, "N0"), "-Infinity"},
        {NumberText(NAN), "NaN"},
        {NumberText(INT64_MIN, "N0"), "-9,223,372,036,854,775,808"},
        {NumberText(UINT64_MAX), "18446744073709551615"},
        {NumberText(int64_t{-420}, "D10"), "-0000000420"},
        {NumberText(int64_t{171}, "x4"), "00ab"},
        {NumberText(int64_t{171}, "X"), "AB"},
        {NumberText(int64_t{12345}, "'#'00-00\\%"), "#123-45%"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(text, expected);
    // D is refused for a floating-point argument.
    EXPECT_THROW(NumberText(1.5, "D2"), FormatError);
}

} // namespace
} // namespace engine
