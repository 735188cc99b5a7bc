#pragma once

#include "client/Prelude.h"
#include "engine/base/DateTime.h"
#include "engine/base/Error.h"

namespace GameServer {

struct ServerTimeValidationException : Error {
    using Error::Error;
};

// The clock of the rules. Every reading asks the kit and falls on a whole second; no answer reads as 1970.
namespace ServerTime {

inline constexpr DateTime epochTime = DateTime::UnixEpoch();

DateTime UtcNow();
int64_t UtcNowTicks();
// These three are in unix seconds.
int64_t ServerEpoch();
double ClientTimeToUnixTime();
// For leagues, clubs and chat, which do not follow the cheats' time travel.
int64_t ServerEpochWithoutOffset();
TimeSpan GetTimeTravelOffset();

inline double ToUnixTime(DateTime time)
{
    return time.UnixSeconds();
}

inline DateTime DateTimeFromUnixTime(double unixTime)
{
    return DateTime::FromUnixSeconds(unixTime);
}

// Throws a ServerTimeValidationException for a time too far ahead of the clock or, if asked, too far behind it.
void ValidateClientTime(int64_t ticks, double secondsTolerance, bool validateTimeInPast);
void ValidateClientTime(DateTime, double secondsTolerance, bool validateTimeInPast);

// Marks a scope with a time, for whoever asks overrideTime. The clock itself runs on.
class FreezeGun {
public:
    explicit FreezeGun(DateTime);
    FreezeGun(const FreezeGun&) = delete;
    ~FreezeGun();

    DateTime GetTime() const { return m_time; }

private:
    DateTime m_time;
};

bool useOverride();
// Of the innermost scope. Throws outside of any.
DateTime overrideTime();

void Reload();

} // namespace ServerTime

} // namespace GameServer
