#pragma once

#include "engine/animation/Animated.h"
#include "engine/animation/AnimationClip.h"

#include <string_view>
#include <vector>

namespace engine {

// Plays one of its clips at a time, in game time. A routine can await the clip's end.
class ClipPlayer : public Animated {
public:
    // Under its own name, unless a clip of that name is there already.
    void Add(Ref<AnimationClip>);
    Ref<AnimationClip> Find(std::string_view name) const;

    // From its start. An unknown name is one error line. Nothing plays while the player is off.
    void Play(std::string_view name);
    // The object stays as it is.
    void Stop();
    bool IsPlaying() const { return static_cast<bool>(m_playing); }
    bool KeepWaiting() const { return IsPlaying(); }

private:
    void OnDisable() override;
    void Advance() override;

    std::vector<Ref<AnimationClip>> m_clips;
    Ref<AnimationClip> m_playing;
    Stopwatch m_stopwatch;

    BOOST_DESCRIBE_CLASS(ClipPlayer, (Animated), (Play, Stop), (), (m_clips))
};

} // namespace engine
