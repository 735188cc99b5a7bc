#include "engine/core/Engine.h"

#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/core/Clock.h"
#include "engine/core/Component.h"
#include "engine/core/DelayedCalls.h"
#include "engine/core/LifeCycle.h"
#include "engine/core/Scheduler.h"

#include <mutex>
#include <utility>

namespace engine {

namespace {

Engine* s_current = nullptr;

std::vector<void (*)()>& StartupHooks(StartupHook::Phase phase)
{
    static std::array<std::vector<void (*)()>, 2> hooks;
    return hooks[phase];
}

void RunStartupHooks(StartupHook::Phase phase)
{
    for (const auto hook : StartupHooks(phase))
        Guard(hook);
}

struct PostedWork {
    std::mutex mutex;
    std::vector<std::function<void()>> queue;
};

// Never destroyed: a worker may still post while the process ends.
PostedWork& Posted()
{
    static PostedWork& posted = *new PostedWork;
    return posted;
}

std::vector<std::function<void()>> TakePostedWork()
{
    std::lock_guard lock(Posted().mutex);
    return std::exchange(Posted().queue, {});
}

} // namespace

StartupHook::StartupHook(Phase phase, void (*run)())
{
    StartupHooks(phase).push_back(run);
}

Engine::Engine(EngineSettings settings)
    : m_settings(std::move(settings))
{
    if (s_current)
        throw Error("An engine is running already");
    s_current = this;
    Clock::Start(m_settings);
    // Made first, so that they outlive every other service.
    Service<LifeCycle>();
    Service<Scheduler>();
    RunStartupHooks(StartupHook::Reset);
}

Engine::~Engine()
{
    Service<LifeCycle>().Quit();
    while (!m_cleanUps.empty()) {
        // Each time, because a service's worker may post until that service has ended.
        TakePostedWork();
        const auto cleanUp = m_cleanUps.back();
        m_cleanUps.pop_back();
        cleanUp();
    }
    s_current = nullptr;
}

Engine& Engine::Current()
{
    if (!s_current)
        throw Error("No engine is running");
    return *s_current;
}

bool Engine::IsRunning()
{
    return s_current != nullptr;
}

void Engine::Post(std::function<void()> work)
{
    std::lock_guard lock(Posted().mutex);
    Posted().queue.push_back(std::move(work));
}

void Engine::Boot()
{
    RunStartupHooks(StartupHook::BeforeFirstScene);
}

void Engine::Frame()
{
    const bool wasPaused = m_paused;
    Clock::Advance(wasPaused);
    Run(FrameStep::Platform);
    if (wasPaused || m_paused)
        return;

    LifeCycle& lifeCycle = Service<LifeCycle>();
    Scheduler& scheduler = Service<Scheduler>();

    Log::BeginFrame();
    Log::DeliverQueuedEntries();
    for (const auto& work : TakePostedWork())
        Guard(work);
    Run(FrameStep::Arrivals);
    lifeCycle.RunStarts();

    Run(FrameStep::Input);
    Run(FrameStep::Pointer);
    RunPhysicsSteps();

    lifeCycle.RunStarts();
    lifeCycle.RunUpdates();
    Run(FrameStep::Tweens);
    Run(FrameStep::Animation);
    Service<DelayedCalls>().RunDue();
    scheduler.Resume(Wait::Moment::AfterUpdates);
    lifeCycle.RunLateUpdates();
    lifeCycle.DestroyMarked();

    Run(FrameStep::Canvas);
    Run(FrameStep::Cameras);

    scheduler.Resume(Wait::Moment::EndOfFrame);
    lifeCycle.DestroyMarked();
    lifeCycle.FreeDestroyed();
}

void Engine::RunPhysicsSteps()
{
    while (Clock::TakePhysicsStep()) {
        Service<LifeCycle>().RunFixedSteps();
        Run(FrameStep::Physics);
    }
}

void Engine::Run(FrameStep step)
{
    // By index and by copy, because the work may wake a service that joins this very step.
    const auto& joined = m_steps[static_cast<size_t>(step)];
    for (size_t i = 0; i < joined.size(); ++i)
        Guard(std::function(joined[i]));
}

void Engine::Join(FrameStep step, std::function<void()> work)
{
    m_steps[static_cast<size_t>(step)].push_back(std::move(work));
}

void Engine::SetPaused(bool paused)
{
    if (std::exchange(m_paused, paused) != paused)
        Service<LifeCycle>().TellPause(paused);
}

void Engine::SetFocused(bool focused)
{
    if (std::exchange(m_focused, focused) != focused)
        Service<LifeCycle>().TellFocus(focused);
}

void Engine::AtEnd(void (*cleanUp)())
{
    m_cleanUps.push_back(cleanUp);
}

} // namespace engine
