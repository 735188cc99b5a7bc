/*
 * Turns times into numbers of days or periods, and period numbers back into times. The functions
 * named after the sports calendar count from one shared epoch, which SetSportsEpoch replaces for
 * all of them; the others take their start as an argument.
 */
#include "client/spare/SportsTime.h"

#include "engine/base/Error.h"
#include "engine/core/Engine.h"

namespace GameServer::SportsTime {

namespace {

DateTime FirstEpoch()
{
    return DateTime::FromParts({.year = 2014, .month = 6, .day = 2, .hour = 20});
}

DateTime s_epoch = FirstEpoch();

// A reset brings back the first epoch, so one that was set does not outlast it.
const StartupHook kReload{StartupHook::Reset, [] { s_epoch = FirstEpoch(); }};

int64_t CheckedLength(int64_t length)
{
    // Dividing an integer by zero is undefined in C++, so this throws before the callers divide.
    if (length == 0)
        throw ArgumentError("Cannot count periods of no length.");
    return length;
}

} // namespace

DateTime SportsEpoch()
{
    return s_epoch;
}

void SetSportsEpoch(DateTime time)
{
    s_epoch = time;
}

int GetSportsDay(DateTime now)
{
    return (now - s_epoch).Days();
}

int GetSportsWeek(DateTime now)
{
    return GetSportsDayBlocks(now, 7);
}

int GetSportsDayBlocks(DateTime now, int blockSize)
{
    // Day 17 in blocks of 7 gives 3. Before the epoch the result is negative or zero, as day -3
    // gives -3.
    return static_cast<int>(GetSportsDay(now) % CheckedLength(blockSize));
}

int GetTimeSpansSince(DateTime start, DateTime now, TimeSpan span)
{
    // With spans of one day, 36 hours after the start give 1, 12 hours before it give 0 and 36
    // hours before it give -1.
    return static_cast<int>((now - start).Ticks() / CheckedLength(span.Ticks()));
}

int GetTimeSpansSinceSportsEpoch(DateTime time, TimeSpan span)
{
    return GetTimeSpansSince(s_epoch, time, span);
}

DateTime GetStartOfSpan(DateTime start, TimeSpan spanLength, int spanNumber)
{
    return start + spanLength * spanNumber;
}

DateTime GetEndOfSpan(DateTime start, TimeSpan spanLength, int spanNumber)
{
    // The end of a span is the start of the next. Widening first keeps the addition from
    // overflowing at the largest int.
    return start + spanLength * (int64_t{spanNumber} + 1);
}

TimeSpan GetTimeUntilEndOfSpan(DateTime start, TimeSpan spanLength, int spanNumber)
{
    return GetEndOfSpan(start, spanLength, spanNumber) - start;
}

bool IsTimeBetween(DateTime time, DateTime startTime, TimeSpan spanLength)
{
    return startTime <= time && time - startTime <= spanLength;
}

bool IsTimeBefore(DateTime time, DateTime startTime)
{
    return time < startTime;
}

} // namespace GameServer::SportsTime
