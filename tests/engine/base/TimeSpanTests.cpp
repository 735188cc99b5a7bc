#include "engine/base/Error.h"
#include "engine/base/TimeSpan.h"

#include <gmock/gmock.h>

#include <cmath>

namespace engine {
namespace {

constexpr TimeSpan kTick = TimeSpan::FromTicks(1);

TEST(TimeSpan, ItsTextReadsBack)
{
    const std::pair<TimeSpan, const char*> cases[] = {
        {TimeSpan(), "00:00:00"},
        {-kTick, "-00:00:00.0000001"},
        {TimeSpan::FromSeconds(90.25), "00:01:30.2500000"},
        {TimeSpan::FromHours(-49.5), "-2.01:30:00"},
        {TimeSpan::Max(), "10675199.02:48:05.4775807"},
        {TimeSpan::Min(), "-10675199.02:48:05.4775808"},
    };
    for (const auto& [span, text] : cases) {
        EXPECT_EQ(span.ToString(), text);
        EXPECT_EQ(TimeSpan::Parse(text), span);
    }
    EXPECT_EQ(TimeSpan::Parse(" 90 "), TimeSpan::FromDays(90));
    EXPECT_EQ(TimeSpan::Parse("1:30"), TimeSpan::FromMinutes(90));
    for (const char* text : {"", "-", "1.5", "24:00", "1.24:00", "0:60", "0:0:60", "0:0:0.", "1:30x", "10675200",
                             "999999999", "10675199.02:48:05.4775808"})
        EXPECT_THROW(TimeSpan::Parse(text), FormatError) << text;
}

TEST(TimeSpan, APatternShowsThePartsWithoutASign)
{
    const TimeSpan span = TimeSpan::Parse("-3.04:05:06.7");
    const std::pair<const char*, const char*> cases[] = {{"hh\\:mm\\:ss", "04:05:06"},
                                                         {"d'd 'h'h'", "3d 4h"},
                                                         {"%m", "5"},
                                                         {"s\\.fff", "6.700"},
                                                         {"s.FFF", "6.7"},
                                                         {"m'open", "5open"},
                                                         {"m\\", "5"}};
    for (const auto& [pattern, text] : cases)
        EXPECT_EQ(span.ToString(pattern), text);
}

TEST(TimeSpan, SecondsRoundToTheMillisecondAwayFromZero)
{
    for (const auto& [seconds, milliseconds] : {std::pair{1.0005, 1001}, {-1.0005, -1001}, {0.0004, 0}, {0.0025, 3}})
        EXPECT_EQ(TimeSpan::FromSeconds(seconds).Ticks(), milliseconds * TimeSpan::kTicksPerMillisecond) << seconds;
}

TEST(TimeSpan, NothingWrapsAround)
{
    EXPECT_EQ(TimeSpan::Min() + TimeSpan::Max(), -kTick);
    EXPECT_EQ(-kTick - TimeSpan::Min(), TimeSpan::Max());
    EXPECT_THROW(TimeSpan::Max() + kTick, ArgumentError);
    EXPECT_THROW(TimeSpan::Min() - kTick, ArgumentError);
    EXPECT_THROW(TimeSpan::Min().Abs(), ArgumentError);
    EXPECT_THROW(TimeSpan::Max() * 2, ArgumentError);
    for (double seconds : {std::nan(""), HUGE_VAL, 922337203685.478, -922337203685.478})
        EXPECT_THROW(TimeSpan::FromSeconds(seconds), ArgumentError) << seconds;
}

} // namespace
} // namespace engine
