#include "engine/animation/ClipPlayer.h"

#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"

namespace engine {

REGISTER_CLASS(ClipPlayer);

void ClipPlayer::Add(Ref<AnimationClip> clip)
{
    if (!Find(clip->Name()))
        m_clips.push_back(clip);
}

Ref<AnimationClip> ClipPlayer::Find(std::string_view name) const
{
    for (const Ref<AnimationClip>& clip : m_clips)
        if (clip && clip->Name() == name)
            return clip;
    return {};
}

void ClipPlayer::Play(std::string_view name)
{
    const Ref<AnimationClip> clip = Find(name);
    if (!clip)
        return Log::Error("\"" + Owner()->Path() + "\" has no clip \"" + std::string(name) + "\"", this);
    if (!IsActiveAndEnabled())
        return;
    StartOver();
    m_playing = clip;
    m_stopwatch = Stopwatch();
}

void ClipPlayer::Stop()
{
    StartOver();
    m_playing = nullptr;
}

void ClipPlayer::OnDisable()
{
    Animated::OnDisable();
    Stop();
}

void ClipPlayer::Advance()
{
    if (!m_playing)
        return;
    const bool isOver = !m_playing->loops && m_stopwatch.HasReached(m_playing->length);
    if (Show(m_playing, isOver ? m_playing->length : m_stopwatch.Elapsed()) && isOver)
        Stop();
}

} // namespace engine
