#include "engine/base/Error.h"
#include "engine/base/Strings.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;

TEST(Strings, CaseAndWhiteSpaceAreKnownBeyondAscii)
{
    EXPECT_EQ(ToUpper("title é ж 球 ß"), "TITLE É Ж 球 ß");
    EXPECT_EQ(ToLower("TITLE É Ж"), "title é ж");
    EXPECT_EQ(Trim("\u3000\t a à\u00A0\n"), "a à");
    EXPECT_EQ(TrimStart(" a "), "a ");
    EXPECT_TRUE(IsBlank(" \r\n"));
    EXPECT_FALSE(IsBlank(" ."));
}

TEST(Strings, SplitJoinAndReplaceKeepEmptyParts)
{
    EXPECT_THAT(Split(",a,,b,", ","), ElementsAre("", "a", "", "b", ""));
    EXPECT_THAT(Split("::a::::b", "::", EmptyParts::Drop), ElementsAre("a", "b"));
    EXPECT_THAT(Split("", ","), ElementsAre(""));
    EXPECT_EQ(Join({"", "a", ""}, "-"), "-a-");
    EXPECT_EQ(Replace("[x] and [x]", "[x]", "[x][x]"), "[x][x] and [x][x]");
    EXPECT_EQ(Replace("abc", "", "-"), "abc");
}

TEST(Strings, ANumberIsTheWholeTextAndFitsItsType)
{
    EXPECT_EQ(ParseNumber<int>(" +12 "), 12);
    EXPECT_EQ(ParseNumber<int64_t>("-2147483649"), -2147483649);
    EXPECT_EQ(ParseNumber<float>("-.5e1"), -5);
    for (const char* text : {"", "+", "+-1", "1 2", "1.0", "12a", "2147483648"})
        EXPECT_EQ(TryParseNumber<int>(text), std::nullopt) << text;
    for (const char* text : {"1,5", "nan", "inf", "1e999", "."})
        EXPECT_THROW(ParseNumber<double>(text), FormatError) << text;
    EXPECT_EQ(TryParseBool("False"), false);
    EXPECT_EQ(TryParseBool("1"), std::nullopt);
}

TEST(Strings, EncodingsAgreeAndBrokenInputIsReplaced)
{
    EXPECT_TRUE(ToUtf16("aé球😀") == u"aé球😀");
    EXPECT_EQ(FromUtf16(u"aé球😀"), "aé球😀");
    EXPECT_EQ(FromUtf16(std::u16string{0xD83D, 'a', 0xD83D}), "\uFFFDa\uFFFD");
    for (std::string broken : {"\x80", "\xFF", "\xE7\x90", "\xC0\xAF", "\xED\xA0\x80", "\xF4\x90\x80\x80"})
        EXPECT_EQ(FromCodePoints(ToCodePoints(broken + "z" + broken)), "\uFFFDz\uFFFD");
}

} // namespace
} // namespace engine
