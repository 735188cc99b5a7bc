#include "engine/core/Clock.h"

#include "engine/base/TimeSpan.h"
#include "engine/core/Engine.h"
#include "engine/core/MachineSleep.h"
#include "engine/core/SimulatedDate.h"
#include "engine/core/TimeStop.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <ctime>

namespace engine {

namespace {

using SteadyClock = std::chrono::steady_clock;

struct State {
    std::optional<DateTime> simulatedStart;
    SteadyClock::time_point start = SteadyClock::now();
    int32_t firstTickCount = 0;
    double simulatedFrameTime = Clock::kSimulatedFrameTime;
    double simulatedSleep = 0;
    double sleepBeforeStart = 0;

    int64_t frameCount = 0;
    double gameTime = 0;
    double realTime = 0;
    double sceneStart = 0;
    float frameTime = 0;
    float unscaledFrameTime = 0;
    float timeScale = 1;

    float physicsStep = Clock::kDefaultPhysicsStep;
    float runningPhysicsStep = Clock::kDefaultPhysicsStep;
    double timeOwedToPhysics = 0;
};

State s_clock;
int s_timeStops = 0;
// In frames of the usual length, whose sum is exact.
std::atomic<double> s_simulatedFrames;
std::atomic<double> s_countedSleep;

double FrameStartTime(TimeBase base)
{
    return base == TimeBase::Game ? s_clock.gameTime : s_clock.realTime;
}

DateTime AddTicks(DateTime date, int64_t ticks)
{
    return DateTime::FromTicks(date.Ticks() + ticks);
}

double Read(clockid_t clock)
{
    std::timespec time{};
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

// All the sleep since the machine was switched on. Neither a change of the date nor a long frame adds to it.
double SecondsAsleep()
{
    if (s_clock.simulatedStart)
        return s_clock.simulatedSleep;
    // In this order, so that a process that is stopped in between has not slept.
    const double withSleep = Read(CLOCK_BOOTTIME);
    return withSleep - Read(CLOCK_MONOTONIC);
}

double SecondsAwake()
{
    if (s_clock.simulatedStart)
        return s_simulatedFrames * Clock::kSimulatedFrameTime;
    return std::chrono::duration<double>(SteadyClock::now() - s_clock.start).count();
}

} // namespace

int64_t Clock::FrameCount()
{
    return s_clock.frameCount;
}

double Clock::GameTime()
{
    return s_clock.gameTime;
}

float Clock::FrameTime()
{
    return s_clock.frameTime;
}

float Clock::SceneTime()
{
    return static_cast<float>(s_clock.gameTime - s_clock.sceneStart);
}

double Clock::RealTime()
{
    return SecondsAwake() + s_countedSleep;
}

float Clock::UnscaledFrameTime()
{
    return s_clock.unscaledFrameTime;
}

double Clock::UncountedSleep()
{
    return SecondsAsleep() - s_clock.sleepBeforeStart - s_countedSleep;
}

void Clock::CountSleep()
{
    const double sleep = UncountedSleep();
    s_countedSleep += sleep;
    // It is no part of the next frame.
    s_clock.realTime += sleep;
}

int32_t Clock::TickCount()
{
    return static_cast<int32_t>(s_clock.firstTickCount + std::llround(RealTime() * 1000));
}

DateTime Clock::UtcNow()
{
    if (s_clock.simulatedStart)
        return AddTicks(*s_clock.simulatedStart,
                        std::llround((SecondsAwake() + SecondsAsleep()) * TimeSpan::kTicksPerSecond));
    const std::chrono::nanoseconds sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
    return AddTicks(DateTime::FromUnixSeconds(0), sinceEpoch.count() / 100);
}

void Clock::MoveSimulatedDate(TimeSpan span)
{
    s_clock.simulatedStart = s_clock.simulatedStart.value() + span;
}

void Clock::SimulateSleep(TimeSpan span)
{
    s_clock.simulatedSleep += span.TotalSeconds();
}

void Clock::SetSimulatedFrameTime(double seconds)
{
    s_clock.simulatedFrameTime = seconds;
}

DateTime Clock::LocalNow()
{
    // A simulated run must repeat itself in every time zone.
    if (s_clock.simulatedStart)
        return UtcNow();
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    return AddTicks(UtcNow(), local.tm_gmtoff * TimeSpan::kTicksPerSecond);
}

float Clock::TimeScale()
{
    return s_timeStops > 0 ? 0 : s_clock.timeScale;
}

void Clock::SetTimeScale(float scale)
{
    if (std::isfinite(scale) && scale >= 0)
        s_clock.timeScale = scale;
}

float Clock::PhysicsStep()
{
    return s_clock.physicsStep;
}

void Clock::SetPhysicsStep(float step)
{
    if (std::isfinite(step) && step > 0)
        s_clock.physicsStep = step;
}

float Clock::RunningPhysicsStep()
{
    return s_clock.runningPhysicsStep;
}

void Clock::Start(const EngineSettings& settings)
{
    s_clock = {.simulatedStart = settings.simulatedStart};
    s_clock.sleepBeforeStart = SecondsAsleep();
    s_simulatedFrames = 0;
    s_countedSleep = 0;
    const auto uptime = std::chrono::duration_cast<std::chrono::milliseconds>(s_clock.start.time_since_epoch());
    s_clock.firstTickCount = settings.seed.value_or(static_cast<int32_t>(uptime.count()));
}

void Clock::Advance(bool paused)
{
    s_simulatedFrames += s_clock.simulatedFrameTime / kSimulatedFrameTime;
    const double now = RealTime();
    const double passed = s_clock.simulatedStart ? s_clock.simulatedFrameTime : now - s_clock.realTime;
    s_clock.realTime = now;
    if (paused)
        return;

    const double scaled = std::min<double>(passed, kLongestFrameTime) * TimeScale();
    ++s_clock.frameCount;
    s_clock.unscaledFrameTime = static_cast<float>(passed);
    s_clock.frameTime = static_cast<float>(scaled);
    s_clock.gameTime += scaled;
    s_clock.timeOwedToPhysics += scaled;
}

bool Clock::TakePhysicsStep()
{
    if (s_clock.timeOwedToPhysics < s_clock.physicsStep)
        return false;
    s_clock.runningPhysicsStep = s_clock.physicsStep;
    s_clock.timeOwedToPhysics -= s_clock.physicsStep;
    return true;
}

void Clock::RestartSceneTime()
{
    s_clock.sceneStart = s_clock.gameTime;
}

TimeStop::TimeStop()
{
    ++s_timeStops;
}

TimeStop::~TimeStop()
{
    --s_timeStops;
}

Stopwatch::Stopwatch(TimeBase base)
    : m_base(base)
    , m_start(FrameStartTime(base))
{}

double Stopwatch::Elapsed() const
{
    return FrameStartTime(m_base) - m_start;
}

} // namespace engine
