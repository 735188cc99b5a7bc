#include "engine/base/Error.h"
#include "engine/math/Color.h"

#include <gmock/gmock.h>

#include <cmath>

namespace engine {
namespace {

TEST(Color, ReadsDigitsAndNames)
{
    const std::pair<const char*, const char*> cases[] = {{"#f80", "FF8800FF"},
                                                         {"#F804", "FF880044"},
                                                         {"#12ab3C", "12AB3CFF"},
                                                         {"#01020304", "01020304"},
                                                         {"Orange", "FFA500FF"}};
    for (const auto& [text, hex] : cases)
        EXPECT_EQ(Color::Parse(text).ToHex(), hex);
    for (const char* text : {"", "#", "#12345", "#12g", "#-1-1-1", "FF8800", "reddish"})
        EXPECT_THROW(Color::Parse(text), FormatError) << text;
}

TEST(Color, ComparesAtEightBits)
{
    EXPECT_EQ(Colors::kGray, Color::Parse("#808080"));
    EXPECT_NE(Colors::kGray, Color::Parse("#808081"));
    EXPECT_EQ((Color{2, -1, NAN, 0.999f}).ToHex(), "FF0000FF");
}

} // namespace
} // namespace engine
