#pragma once

#include "engine/base/DateTime.h"

#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace engine {

struct EngineSettings {
    // The packaged, read-only files.
    std::string contentFolder;
    // Everything that the game writes lies below this folder.
    std::string dataFolder;
    // With a date here every clock starts from it and moves by exactly 1/60 s a frame, as fast as frames are run.
    std::optional<DateTime> simulatedStart;
    // The tick count at the start, and so the seed of every generator that is seeded by the clock.
    std::optional<int32_t> seed;
    bool development = false;
};

// The places in a frame where the modules outside the core do their work, in the order in which they come.
enum class FrameStep {
    // The window's events and scripted input. The only step that also runs in a pause.
    Platform,
    Arrivals,
    Input,
    Pointer,
    // Once for each physics step, so any number of times in a frame.
    Physics,
    Tweens,
    Animation,
    Canvas,
    Cameras,
    Count,
};

// One run of the game. It owns every object and every service, and there is one at a time.
class Engine {
public:
    // Runs the static resets.
    explicit Engine(EngineSettings);
    Engine(const Engine&) = delete;
    // Runs the quit hooks, then disables and destroys everything.
    ~Engine();

    static Engine& Current();
    static bool IsRunning();
    // Hands work to the main thread's next frame. The one call that other threads may make.
    static void Post(std::function<void()>);

    const EngineSettings& Settings() const { return m_settings; }

    // Runs what has to come before the first scene.
    void Boot();
    void Frame();
    // Adds work to a step of every later frame, behind the error border.
    void Join(FrameStep, std::function<void()>);

    // A change is told to every enabled component.
    void SetPaused(bool);
    void SetFocused(bool);
    bool IsPaused() const { return m_paused; }
    bool IsFocused() const { return m_focused; }

    // Whoever runs the frames stops after the current one.
    void RequestQuit() { m_quitRequested = true; }
    bool IsQuitRequested() const { return m_quitRequested; }

    // Later clean-ups run first, all of them after the last object is gone.
    void AtEnd(void (*cleanUp)());

private:
    void Run(FrameStep);
    void RunPhysicsSteps();

    EngineSettings m_settings;
    std::array<std::vector<std::function<void()>>, static_cast<size_t>(FrameStep::Count)> m_steps;
    std::vector<void (*)()> m_cleanUps;
    bool m_paused = false;
    bool m_focused = true;
    bool m_quitRequested = false;
};

// A module's state: made on first use and destroyed with the engine, so that no test sees another's.
// A service that works every frame calls Engine::Join in its constructor.
template<class T>
T& Service()
{
    static T* instance = nullptr;
    if (!instance) {
        Engine& engine = Engine::Current();
        instance = new T;
        engine.AtEnd([] {
            delete instance;
            instance = nullptr;
        });
    }
    return *instance;
}

// Declared as a constant in a source file: const StartupHook kReload{StartupHook::Reset, &EventManager::Reload};
struct StartupHook {
    enum Phase { Reset, BeforeFirstScene };

    StartupHook(Phase, void (*run)());
};

} // namespace engine
