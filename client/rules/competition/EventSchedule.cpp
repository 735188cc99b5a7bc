/*
 * Finds the cycle of the active schedule that a time falls in, then derives that cycle's key and
 * dates from its index alone. GetViewIndex divides the time since the start by the length of a run
 * plus its pause, and GetView multiplies back. A View then sorts a time into stages by comparing
 * it with its own dates.
 */
#include "client/rules/competition/EventSchedule.h"

#include "client/rules/core/ServerTime.h"
#include "engine/base/Rounding.h"

namespace GameServer {

namespace {

DateTime OrNow(std::optional<DateTime> time)
{
    return time ? *time : ServerTime::UtcNow();
}

// The end is excluded, so at the exact start a run is active and no longer in preview.
bool IsBetween(DateTime time, DateTime first, DateTime end)
{
    return first <= time && time < end;
}

TimeSpan TimeUntil(DateTime target, std::optional<DateTime> now)
{
    return std::max(TimeSpan(), target - OrNow(now));
}

// The rotation also runs backwards from its start.
std::string KeyOfCycle(const std::vector<std::string>& order, int index)
{
    const int count = static_cast<int>(order.size());
    // The remainder is negative for a negative index, hence the added count. With three keys,
    // index -1 gives -1, then 2, the last key.
    return count == 0 ? std::string() : order[(index % count + count) % count];
}

} // namespace

int EventSchedule::GetViewIndex(std::optional<DateTime> now) const
{
    const Item& item = Active();
    // A cycle without length would divide by zero below, so it counts as cycle 0 at any time.
    if (item.FullDuration() == TimeSpan())
        return 0;
    // Rounding toward zero lets the first cycle be found before it starts. With cycles of 10
    // hours, 4 hours early is -0.4 and gives 0, while 10 hours early gives -1.
    const int index = RoundTowardZero((OrNow(now) - item.Start).TotalSeconds() / item.FullDuration().TotalSeconds());
    return index == 0 || (index > 0 && item.Repeat) ? index : -1;
}

std::optional<EventSchedule::View> EventSchedule::GetView(std::optional<DateTime> now) const
{
    const int index = GetViewIndex(now);
    return index == -1 ? std::nullopt : std::optional(GetView(index));
}

EventSchedule::View EventSchedule::GetView(int index) const
{
    const Item& item = Active();
    // This takes any index, even one that GetViewIndex would refuse for a schedule that does not
    // repeat.
    const DateTime start = item.Start + TimeSpan::FromSeconds(item.FullDuration().TotalSeconds() * index);
    return {.Index = index,
            .Key = KeyOfCycle(item.Order, index),
            .Preview = start - item.Preview,
            .Start = start,
            .End = start + item.Duration,
            .Duration = item.Duration,
            .Interval = item.Interval,
            .EntryResetDuration = item.EntryResetDuration};
}

bool EventSchedule::View::IsEarly(std::optional<DateTime> now) const
{
    return OrNow(now) < Preview;
}

bool EventSchedule::View::IsPreview(std::optional<DateTime> now) const
{
    return IsBetween(OrNow(now), Preview, Start);
}

bool EventSchedule::View::IsActive(std::optional<DateTime> now) const
{
    return IsBetween(OrNow(now), Start, End);
}

bool EventSchedule::View::IsEnded(std::optional<DateTime> now) const
{
    return OrNow(now) >= End;
}

TimeSpan EventSchedule::View::TimeUntilPreview(std::optional<DateTime> now) const
{
    return TimeUntil(Preview, now);
}

TimeSpan EventSchedule::View::TimeUntilStart(std::optional<DateTime> now) const
{
    return TimeUntil(Start, now);
}

TimeSpan EventSchedule::View::TimeUntilEnd(std::optional<DateTime> now) const
{
    return TimeUntil(End, now);
}

} // namespace GameServer
