#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

#include <boost/describe/enum.hpp>

#include <vector>

namespace engine {
class AudioSource;
class MediaClip;
} // namespace engine

// Helpers of the engine's AudioSource, which makes no sound yet. The game plays through client/audio.

// Applies a switch, once, to the AudioSource beside it, which does not go through the buses.
class AudioSettingsEnforcer : public Component {
public:
    enum class AudioType { SoundFx = 0, Music = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(AudioType, SoundFx, Music)

    AudioType audioType = AudioType::SoundFx;

private:
    void OnStart() override;

    BOOST_DESCRIBE_CLASS(AudioSettingsEnforcer, (Component), (audioType), (), ())
};

class RandomAudioClipPicker : public Component {
public:
    // Without clips it does nothing.
    void Play();

    Ref<AudioSource> source;
    std::vector<Ref<MediaClip>> clips;
    bool playOnStart = true;

private:
    void OnStart() override;

    BOOST_DESCRIBE_CLASS(RandomAudioClipPicker, (Component), (source, clips, playOnStart, Play), (), ())
};
