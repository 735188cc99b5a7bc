#include "client/services/TimeLimit.h"

#include "engine/base/Log.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"

#include <map>

namespace {

// Not routines: no scene object lasts through every reboot.
class Waits {
public:
    Waits()
    {
        Engine::Current().Join(FrameStep::Arrivals, [this] { Advance(); });
    }

    void Add(float seconds, Callback<> callback) { m_byEnd.emplace(m_waited + seconds, std::move(callback)); }

private:
    void Advance()
    {
        m_waited += std::min(Clock::UnscaledFrameTime(), Clock::kLongestFrameTime);
        while (!m_byEnd.empty() && m_byEnd.begin()->first <= m_waited)
            Guard(m_byEnd.extract(m_byEnd.begin()).mapped());
    }

    double m_waited = 0;
    std::multimap<double, Callback<>> m_byEnd;
};

} // namespace

void CallAfterWaiting(float seconds, Callback<> callback)
{
    Service<Waits>().Add(seconds, std::move(callback));
}
