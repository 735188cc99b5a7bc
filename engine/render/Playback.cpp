/*
 * Runs a clip's clock from start to end, and calls the hooks for start, end and a missing clip
 * from OnUpdate.
 */
#include "engine/render/Playback.h"

#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"

namespace engine {

REGISTER_CLASS(MediaClip);
REGISTER_CLASS(AudioSource);
REGISTER_CLASS(VideoPlayer);

void Playback::Play()
{
    if (!IsActiveAndEnabled())
        return;
    m_state = State::Starting;
    m_time = 0;
}

void Playback::OnEnable()
{
    if (playOnEnable)
        Play();
}

void Playback::OnUpdate()
{
    if (m_state == State::Stopped)
        return;
    if (!clip) {
        Stop();
        OnClipMissing();
        return;
    }
    if (m_state == State::Starting) {
        // The first update only announces the start; time counts from the next one.
        m_state = State::Running;
        OnStarted();
        return;
    }

    m_time += Clock::UnscaledFrameTime();
    if (!Stopwatch::Reaches(m_time, clip->length))
        return;
    m_time = 0;
    // Stopping comes before the hook, so a handler that calls Play again is not undone.
    if (!looping)
        Stop();
    OnEndReached();
}

} // namespace engine
