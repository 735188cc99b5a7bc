/*
 * Checks how Format fills numbered placeholders with values of many types. Replacement is a single
 * pass: text that an argument brings in is not searched again. A placeholder that cannot be filled
 * stays in the result and raises nothing.
 */
#include "engine/base/DateTime.h"
#include "engine/base/Format.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

BOOST_DEFINE_ENUM_CLASS(Hand, Left, Right)

TEST(Format, FillsPlaceholdersInOnePassAndKeepsWhatItCannotFill)
{
    // Width counts characters, not bytes: {0}é has 4, so width 5 adds one space. A negative width
    // pads on the right, and one that is too small cuts nothing.
    const std::pair<const char*, const char*> cases[] = {
        {"{1} {0} {1}", "{0}é 1234 {0}é"},
        {"[{0,7:N0}][{0,-6}][{0,2}][{1, 5}]", "[  1,234][1234  ][1234][ {0}é]"},
        {"{{0}} {{{0}}}", "{0} {1234}"},
        {"{2} {2,3:N0} {0}", "{2} {2,3:N0} 1234"},
        {"{value} {} {-1} {0x} {0,} {0,99999} } {0", "{value} {} {-1} {0x} {0,} {0,99999} } {0"},
        {"{a{0}", "{a1234"},
        {"", ""},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(Format(text, 1234, "{0}é"), expected);
    EXPECT_EQ(Format("{0}"), "{0}");
}

TEST(Format, EveryKindOfValueHasADefaultText)
{
    const char* none = nullptr;
    EXPECT_EQ(Format("{0}|{1}|{2}|{3}|{4}|{5}", true, Hand::Right, 10.f, 'x', uint8_t{7}, std::string("s")),
              "True|Right|10|x|7|s");
    EXPECT_EQ(Format("{0}|{1:F1}|{2}", std::optional<int>(), std::optional(2), none), "|2.0|");
    EXPECT_EQ(Format("{0:mm\\:ss} {1:yyyy-MM-dd}", TimeSpan::FromSeconds(65), DateTime::UnixEpoch()),
              "01:05 1970-01-01");
}

} // namespace
} // namespace engine
