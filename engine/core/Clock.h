#pragma once

#include "engine/base/DateTime.h"

#include <cstdint>

namespace engine {

struct EngineSettings;

namespace Clock {

constexpr double kSimulatedFrameTime = 1.0 / 60;
constexpr float kLongestFrameTime = 1.0f / 3;
constexpr float kDefaultPhysicsStep = 0.02f;

// The first frame is number 1.
int64_t FrameCount();

// Seconds that follow the time scale and stand still in a pause. They change only between frames.
double GameTime();
float FrameTime();
// Game time since the current scene was loaded.
float SceneTime();

// Seconds since the start that go on in a pause and within a frame.
double RealTime();
float UnscaledFrameTime();

// These three are the device's, not the rules' or the server's. Any thread may read them.
int32_t TickCount();
DateTime UtcNow();
DateTime LocalNow();

float TimeScale();
// Counts from the next frame. A negative scale is ignored.
void SetTimeScale(float);
float PhysicsStep();
// Counts from the next step. What is not a positive number is ignored.
void SetPhysicsStep(float);
// The length of the physics step that is running, whatever was set during it.
float RunningPhysicsStep();

// For the frame and the scenes.
void Start(const EngineSettings&);
void Advance(bool paused);
bool TakePhysicsStep();
void RestartSceneTime();

} // namespace Clock

enum class TimeBase { Game, Real };

// Measures from the frame in which it was made. Waits, delayed calls and tweens all use it, so those of equal length
// that are started together end in the same frame.
class Stopwatch {
public:
    explicit Stopwatch(TimeBase = TimeBase::Game);

    double Elapsed() const;
    bool HasReached(double seconds) const { return Reaches(Elapsed(), seconds); }

    // Forgives the rounding of a sum of frame times, which would otherwise cost a whole frame.
    static bool Reaches(double elapsed, double seconds) { return elapsed + 1e-5 >= seconds; }

private:
    TimeBase m_base;
    double m_start;
};

} // namespace engine
