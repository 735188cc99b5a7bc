#include "client/common/StringFormatExtensions.h"
#include "client/common/TimeSpanExtensions.h"
#include "client/spare/StringFormatCache.h"
#include "engine/base/Error.h"
#include "engine/localisation/Translations.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

#include <cmath>

namespace {

TEST(StringFormatCache, KeepsOneTextForEachFormatAndValues)
{
    using Cache = StringFormatCache<int, std::string>;
    Stage stage;
    const std::string& text = Cache::Get("{1} of {0:N0}", 1234, "ten");
    EXPECT_EQ(Cache::Get("{1} of {0:N0}", 1234, "two"), "two of 1,234");
    EXPECT_EQ(Cache::Get("[{0,4}]}}", 7, "ten"), "[   7]}}");
    EXPECT_EQ(&Cache::Get("{1} of {0:N0}", 1234, "ten"), &text);
    EXPECT_EQ(text, "ten of 1,234");

    EXPECT_EQ(SingleFormatTable<float>::GetFormattedString("{0}", 0.5f), "0.5");
    EXPECT_EQ(SingleFormatTable<float>::GetFormattedString("{0}", NAN), "NaN");

    char buffer[] = "one";
    for (const char* word : {"one", "two"}) {
        std::copy_n(word, 3, buffer);
        EXPECT_EQ(StringFormatCache<std::string_view>::Get("{0}", buffer), word);
        EXPECT_EQ(StringFormatCache<const char*>::Get("{0}", buffer), word);
    }
}

TEST(StringFormatCache, ReportsAFaultyFormat)
{
    Stage stage;
    EXPECT_EQ(StringFormatCache<int>::Get("a{2}b{0}", 5), "ab5");
    EXPECT_THAT(stage.TakeErrors(), testing::ElementsAre("Index out of Range: Get Formatted String"));
    for (const char* format : {"{x}", "{10}", "{}", "{0", "{", "{{0}}"})
        EXPECT_THROW(StringFormatCache<int>::Get(format, 5), FormatError) << format;
}

TEST(FormatPrice, ShortensFromTenThousandOn)
{
    const std::pair<int64_t, const char*> cases[] = {
        {0, "0"},           {9999, "9999"},    {10'000, "10K"},     {12'500, "12.5K"},
        {999'999, "1000K"}, {1'000'000, "1M"}, {1'237'000, "1.24M"}};
    for (const auto& [price, text] : cases)
        EXPECT_EQ(StringFormatExtensions::FormatPrice(price), text);
}

TEST(PrettyFormat, WritesTheLargestUnitsWithTheShippedTerms)
{
    Stage stage(Stage::Content::Shipped);
    const struct {
        const char* span;
        int precision;
        bool zeroPad;
        const char* text;
    } cases[] = {
        {"2.05:30:09", 0, false, "2d 5h 30m"}, {"2.05:30:09", 2, false, "2d 5h"},    {"2.05:30:09", 1, true, "02d"},
        {"1.00:00:00", 4, false, "1d 0h 0m"},  {"03:10:09", 0, true, "03h 10m 09s"}, {"00:01:00", 0, false, "1m 0s"},
        {"00:00:45.9", 2, true, "45s"},        {"00:00:00", 0, true, "00s"},         {"-01:02:05", 0, true, "-5s"},
    };
    for (const auto& [span, precision, zeroPad, text] : cases)
        EXPECT_EQ(TimeSpanExtensions::PrettyFormat(TimeSpan::Parse(span), precision, zeroPad), text);
}

TEST(PrettyFormat, FollowsTheLanguage)
{
    Stage stage;
    Translations::ReplaceTable("Key,English [en],German [de]\nTIMER_FORMAT_SECONDS,{0}s,{0} Sek.\n");
    EXPECT_EQ(TimeSpanExtensions::PrettyFormat(TimeSpan::FromSeconds(12)), "12s");
    Translations::SetCurrentLanguage("German");
    EXPECT_EQ(TimeSpanExtensions::PrettyFormat(TimeSpan::FromSeconds(12)), "12 Sek.");
}

} // namespace
