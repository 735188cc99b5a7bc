#pragma once

#include "client/Prelude.h"
#include "engine/base/DateTime.h"

namespace GameServer {

// A calendar of periods of equal length. Periods are counted toward zero, so number 0 reaches to both sides of the
// start. A period of no length is an ArgumentError.
namespace SportsTime {

DateTime SportsEpoch();
void SetSportsEpoch(DateTime);

int GetSportsDay(DateTime now);
// The day within its week.
int GetSportsWeek(DateTime now);
// The day within its block of that many days.
int GetSportsDayBlocks(DateTime now, int blockSize);

int GetTimeSpansSince(DateTime start, DateTime now, TimeSpan span);
int GetTimeSpansSinceSportsEpoch(DateTime time, TimeSpan span);
DateTime GetStartOfSpan(DateTime start, TimeSpan spanLength, int spanNumber);
DateTime GetEndOfSpan(DateTime start, TimeSpan spanLength, int spanNumber);
// Counted from `start`.
TimeSpan GetTimeUntilEndOfSpan(DateTime start, TimeSpan spanLength, int spanNumber);

// Includes both ends.
bool IsTimeBetween(DateTime time, DateTime startTime, TimeSpan spanLength);
bool IsTimeBefore(DateTime time, DateTime startTime);

} // namespace SportsTime

// A date that also serves as its number of ticks.
struct SportsTimeTicks {
    DateTime dt;

    SportsTimeTicks(DateTime date = {})
        : dt(date)
    {}
    explicit SportsTimeTicks(int64_t ticks) { SetTicks(ticks); }

    explicit operator int64_t() const { return Ticks(); }
    int64_t Ticks() const { return dt.Ticks(); }
    void SetTicks(int64_t ticks) { dt = DateTime::FromTicks(ticks); }
    std::string utc() const { return dt.ToString(); }

    auto operator<=>(const SportsTimeTicks&) const = default;
};

} // namespace GameServer
