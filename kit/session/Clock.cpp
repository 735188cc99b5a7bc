#include "kit/session/Clock.h"

#include "kit/core/Game.h"

#include <algorithm>
#include <ctime>

namespace kit {
namespace {

int64_t TimeAfter(Clock::Reading last, int64_t onDevice)
{
    // A device that was set back and then right again has not lived through the difference.
    if (onDevice >= last.time)
        return onDevice;
    // With an empty battery it may be set back by decades.
    return last.time + std::clamp<int64_t>(onDevice - last.onDevice, 0, kSecondsPerDay);
}

} // namespace

Clock::Reading Clock::Read()
{
    const int64_t onDevice = DeviceTime();
    return m_last = {TimeAfter(m_last, onDevice), onDevice};
}

void Clock::Resume(Reading saved)
{
    const Reading now = Read();
    m_last.time = std::max(now.time, TimeAfter(saved, now.onDevice));
}

int64_t Clock::DeviceTime() const
{
    return m_simulated ? *m_simulated : std::time(nullptr);
}

void Clock::Simulate(int64_t deviceTime)
{
    *this = {};
    Follow(deviceTime);
}

} // namespace kit
