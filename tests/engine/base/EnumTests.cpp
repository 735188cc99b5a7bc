/*
 * Checks turning enum values into names and back, for a plain enum and for one marked as a flag
 * set. Both directions draw on the BOOST_DESCRIBE_ENUM lists. Only the flag set may join names
 * with commas, and a value that names cannot cover becomes its number.
 */
#include "engine/base/Enum.h"
#include "engine/base/Error.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

enum class Slot : uint8_t { Bat = 1, Helmet = 2, Hat = 2, Glove = 4 };
BOOST_DESCRIBE_ENUM(Slot, Bat, Helmet, Hat, Glove)

enum class Mode { NONE = 0, BOT = 4, PRACTICE = 1, RANKED = 2, RANKED_BOT = 6 };
BOOST_DESCRIBE_ENUM(Mode, NONE, BOT, PRACTICE, RANKED, RANKED_BOT)
ENGINE_FLAG_SET(Mode)

TEST(Enum, OnlyAFlagSetCombinesNames)
{
    EXPECT_EQ(EnumName(Slot::Hat), "Helmet");
    EXPECT_EQ(EnumName(Slot{5}), "5");

    // Names come in order of value, not of declaration, and a combined name wins over its parts: 7
    // is 1 + 6, so PRACTICE, RANKED_BOT. In 9, bit 8 has no name, so the whole value is written as
    // a number.
    const std::pair<Mode, const char*> cases[] = {{Mode::NONE, "NONE"},
                                                  {Mode::BOT | Mode::PRACTICE, "PRACTICE, BOT"},
                                                  {Mode{7}, "PRACTICE, RANKED_BOT"},
                                                  {Mode{9}, "9"}};
    for (const auto& [mode, text] : cases) {
        EXPECT_EQ(EnumName(mode), text);
        EXPECT_EQ(ParseEnum<Mode>(text), mode);
    }
}

TEST(Enum, ReadsAnExactNameOrANumberThatFits)
{
    EXPECT_EQ(ParseEnum<Slot>("Hat"), Slot::Helmet);
    EXPECT_EQ(ParseEnum<Slot>("255"), Slot{255});
    for (const char* text : {"", "bat", "256", "-1", "1.0", "Bat, Glove"})
        EXPECT_EQ(TryParseEnum<Slot>(text), std::nullopt) << text;
    EXPECT_THAT([] { ParseEnum<Mode>("BOT, X"); },
                testing::ThrowsMessage<FormatError>("'BOT, X' is not a value of Mode"));
}

} // namespace
} // namespace engine
