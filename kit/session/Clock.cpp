#include "kit/session/Clock.h"

#include <algorithm>
#include <ctime>

namespace kit {

int64_t Clock::Now()
{
    const int64_t device = DeviceTime();
    m_latest = std::max(m_latest, device + m_lead);
    m_lead = m_latest - device;
    return m_latest;
}

void Clock::NeverBefore(int64_t time)
{
    m_latest = std::max(m_latest, time);
}

int64_t Clock::DeviceTime() const
{
    return m_simulated ? *m_simulated : std::time(nullptr);
}

void Clock::Simulate(int64_t deviceTime)
{
    *this = {};
    m_simulated = deviceTime;
}

} // namespace kit
