#include "client/rules/competition/EventSchedule.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

DateTime Day(double days)
{
    return DateTime::FromParts({2024, 1, 1}) + TimeSpan::FromDays(days);
}

EventSchedule Rotation(bool repeat)
{
    const EventSchedule::Item item{.Repeat = repeat,
                                   .Start = Day(0),
                                   .Duration = TimeSpan::FromDays(2),
                                   .Interval = TimeSpan::FromDays(1),
                                   .Preview = TimeSpan::FromDays(0.5),
                                   .Order = {"A", "B"}};
    return {"main", {{"other", {}}, {"main", item}}};
}

TEST(EventSchedule, FindsTheCycleOfATime)
{
    const struct {
        bool repeat;
        double day;
        const char* key;
        double startDay;
    } cases[] = {
        {true, 4, "B", 3},  {true, 5.5, "B", 3}, {true, 6, "A", 6},
        {true, -1, "A", 0}, {false, -1, "A", 0}, {false, 2.9, "A", 0},
    };
    for (const auto& [repeat, day, key, startDay] : cases) {
        const EventSchedule::View view = Rotation(repeat).GetView(Day(day)).value();
        EXPECT_EQ(view.Key, key) << day;
        EXPECT_EQ(view.Start, Day(startDay)) << day;
    }
}

TEST(EventSchedule, NothingIsScheduledWhenTheRotationIsOverOrFarAhead)
{
    for (const auto& [repeat, day] : {std::pair{false, 3}, {false, -3}, {true, -3}, {true, -9}}) {
        EXPECT_EQ(Rotation(repeat).GetViewIndex(Day(day)), -1) << day;
        EXPECT_FALSE(Rotation(repeat).GetView(Day(day))) << day;
    }
}

TEST(EventSchedule, AScheduleWithoutLengthOrKeysStaysInItsFirstCycle)
{
    EventSchedule schedule = Rotation(true);
    schedule.ActiveSchedule = "other";
    EXPECT_EQ(schedule.GetViewIndex(Day(4)), 0);
    EXPECT_EQ(schedule.GetView(0).Key, "");
}

TEST(EventSchedule, EachPhaseOfACycleBeginsAtItsFirstInstant)
{
    const EventSchedule::View view = Rotation(true).GetView(1);
    const std::pair<double, std::array<bool, 4>> cases[] = {
        {2.4, {true, false, false, false}},
        {2.5, {false, true, false, false}},
        {3, {false, false, true, false}},
        {5, {false, false, false, true}},
    };
    for (const auto& [day, phases] : cases) {
        const DateTime now = Day(day);
        EXPECT_EQ((std::array{view.IsEarly(now), view.IsPreview(now), view.IsActive(now), view.IsEnded(now)}), phases);
    }
    EXPECT_EQ(view.TimeUntilPreview(Day(2)), TimeSpan::FromDays(0.5));
    EXPECT_EQ(view.TimeUntilStart(Day(4)), TimeSpan());
    EXPECT_EQ(view.TimeUntilEnd(Day(4)), TimeSpan::FromDays(1));
}

} // namespace
} // namespace GameServer
