/*
 * Checks the conversion of dates between ticks, Unix seconds, parts and text. The calendar test
 * builds its dates with Parse, so its results rest on the parsing tests above it. Text that is no
 * date raises FormatError, while arithmetic or parts outside the calendar raise ArgumentError.
 */
#include "engine/base/DateTime.h"
#include "engine/base/Error.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

TEST(DateTime, ItsIsoTextReadsBack)
{
    // FromUnixSeconds rounds to whole milliseconds: -1.5 ms becomes -2 ms, hence .998 and not
    // .9985. ToIso drops trailing zeros of the fraction.
    const std::pair<DateTime, const char*> cases[] = {
        {DateTime::Min(), "0001-01-01T00:00:00Z"},
        {DateTime::FromTicks(621'355'968'000'000'000), "1970-01-01T00:00:00Z"},
        {DateTime::FromUnixSeconds(-0.0015), "1969-12-31T23:59:59.998Z"},
        {DateTime::FromUnixSeconds(1709226300.25), "2024-02-29T17:05:00.25Z"},
        {DateTime::Max(), "9999-12-31T23:59:59.9999999Z"},
    };
    for (const auto& [date, text] : cases) {
        EXPECT_EQ(date.ToIso(), text);
        EXPECT_EQ(DateTime::Parse(text), date);
    }
}

TEST(DateTime, ReadsShortFormsAndOffsetsButNoDayThatDoesNotExist)
{
    // An offset is subtracted: 16:00-0800 on 29 February is 24:00 UTC, the start of 1 March. The
    // final 99 ns are less than one 100 ns tick and are cut off, not rounded up.
    for (const char* text : {"2024-03-01", "2024-03-01 00:00", "2024-03-01T05:30:00+05:30", "2024-02-29T16:00-0800",
                             "2024-03-01T01:00+01", "2024-03-01T00:00:00.000000099Z"})
        EXPECT_EQ(DateTime::Parse(text), DateTime::FromParts({2024, 3, 1})) << text;
    // The last two are well formed, but their offsets push them an hour before Min and past Max.
    for (const char* text : {"", "86400", "2023-02-29", "0000-01-01", "2024-00-01", "2024-3-1", "2024-03-01T24:00",
                             "2024-03-01T", "2024-03-01T00:00Zx", "0001-01-01T00:00+01:00", "9999-12-31T23:59-01:00"})
        EXPECT_THROW(DateTime::Parse(text), FormatError) << text;
}

TEST(DateTime, KnowsTheCalendar)
{
    const DateTime date = DateTime::Parse("2024-03-09T12:05:07.9Z");
    EXPECT_EQ(date.ToString(), "2024-03-09 12:05");
    EXPECT_EQ(date.ToString("MMM d 'of' yy, h:mm tt"), "Mar 9 of 24, 12:05 PM");
    EXPECT_EQ(date.DayOfWeek(), 6);
    EXPECT_EQ(date.StartOfDay(), DateTime::Parse("2024-03-09"));
    EXPECT_EQ(date.WholeUnixSeconds(), 1709985907);
}

TEST(DateTime, NothingWrapsAround)
{
    EXPECT_EQ(DateTime::Max() + (DateTime::Min() - DateTime::Max()), DateTime::Min());
    EXPECT_THROW(DateTime::Max() + TimeSpan::FromTicks(1), ArgumentError);
    EXPECT_THROW(DateTime::Min() - TimeSpan::FromTicks(1), ArgumentError);
    for (DateTime date : {DateTime::Min(), DateTime::Max()}) {
        for (TimeSpan span : {TimeSpan::Min(), TimeSpan::Max()}) {
            EXPECT_THROW(date + span, ArgumentError);
            EXPECT_THROW(date - span, ArgumentError);
        }
    }
    EXPECT_THROW(DateTime::FromUnixSeconds(3e11), ArgumentError);
    // Month 257 would pass as 1 if it were cut to eight bits before the check.
    EXPECT_THROW(DateTime::FromParts({2024, 257, 1}), ArgumentError);
}

} // namespace
} // namespace engine
