/*
 * Derives every form of the time from the kit's unix seconds: UtcNow turns ServerEpoch into a
 * DateTime, and UtcNowTicks takes its ticks. ValidateClientTime measures a client's ticks against
 * that reading. The stack of override times stands apart: FreezeGun scopes push and pop it, and
 * the clock functions do not consult it.
 */
#include "client/rules/core/ServerTime.h"

#include "client/backend_kit/Plugin.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/core/Engine.h"

namespace GameServer::ServerTime {

namespace {

std::vector<DateTime> s_overrideTimeStack;

const StartupHook kReload{StartupHook::Reset, &Reload};

} // namespace

DateTime UtcNow()
{
    return DateTimeFromUnixTime(static_cast<double>(ServerEpoch()));
}

int64_t UtcNowTicks()
{
    return UtcNow().Ticks();
}

int64_t ServerEpoch()
{
    return Plugin::CallQSDKFunction("NimbusServerTime").GetLong();
}

double ClientTimeToUnixTime()
{
    return ToUnixTime(UtcNow());
}

int64_t ServerEpochWithoutOffset()
{
    return Plugin::CallQSDKFunction("NimbusServerTimeWIthoutDebugOffset").GetLong();
}

TimeSpan GetTimeTravelOffset()
{
    return TimeSpan::FromSeconds(static_cast<double>(Plugin::CallQSDKFunction("GetDebugTimeTravelOffset").GetLong()));
}

void ValidateClientTime(int64_t ticks, double secondsTolerance, bool validateTimeInPast)
{
    const int64_t now = UtcNowTicks();
    const TimeSpan ahead = TimeSpan::FromTicks(ticks) - TimeSpan::FromTicks(now);
    // Positive means ahead of the clock. Unless the past is validated too, a time behind it gives
    // a negative delta, which passes with any tolerance from 0 up.
    const int64_t delta = (validateTimeInPast ? ahead.Abs() : ahead).Ticks();
    // Seconds to ticks: 2 becomes 2000 * kTicksPerMillisecond. A delta equal to the tolerance
    // still passes.
    const double tolerance = secondsTolerance * 1000 * TimeSpan::kTicksPerMillisecond;
    if (tolerance < static_cast<double>(delta))
        throw ServerTimeValidationException(
            Format("ticks: {0} utc: {1} delta:{2}, tolerance:{3}", ticks, now, delta, tolerance));
}

void ValidateClientTime(DateTime time, double secondsTolerance, bool validateTimeInPast)
{
    ValidateClientTime(time.Ticks(), secondsTolerance, validateTimeInPast);
}

FreezeGun::FreezeGun(DateTime time)
    : m_time(time)
{
    s_overrideTimeStack.push_back(time);
}

// Drops the last entry, whichever scope pushed it, so scopes must end in the reverse order of
// their start.
FreezeGun::~FreezeGun()
{
    // A reload may have ended the scope already.
    if (useOverride())
        s_overrideTimeStack.pop_back();
}

bool useOverride()
{
    return !s_overrideTimeStack.empty();
}

DateTime overrideTime()
{
    return Last(s_overrideTimeStack);
}

void Reload()
{
    s_overrideTimeStack.clear();
}

} // namespace GameServer::ServerTime
