#pragma once

#include "engine/core/Component.h"

#include <string>

namespace engine {

// A sound or a video. Nothing decodes it, so its length is all that counts.
class MediaClip : public Asset {
public:
    // In seconds.
    float length = 0;

private:
    BOOST_DESCRIBE_CLASS(MediaClip, (Asset), (length), (), ())
};

// Runs through a clip in unscaled time. Switching it off stops it.
class Playback : public Component {
public:
    // From the beginning. What is switched off does not start.
    void Play();
    void Stop() { m_state = State::Stopped; }
    bool IsPlaying() const { return m_state != State::Stopped; }

    Ref<MediaClip> clip;
    bool looping = false;
    bool playOnEnable = false;

private:
    enum class State { Stopped, Starting, Running };

    // All three come in a later update, never inside Play.
    virtual void OnStarted() {}
    virtual void OnEndReached() {}
    virtual void OnClipMissing() {}

    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override { Stop(); }

    State m_state = State::Stopped;
    double m_time = 0;

    BOOST_DESCRIBE_CLASS(Playback, (Component), (clip, looping, playOnEnable, Play, Stop), (), ())
};

class AudioSource : public Playback {
public:
    bool mute = false;
    float volume = 1;

private:
    BOOST_DESCRIBE_CLASS(AudioSource, (Playback), (mute, volume), (), ())
};

class VideoPlayer : public Playback {
public:
    Event<Ref<VideoPlayer>> onStarted;
    // At the end of every round.
    Event<Ref<VideoPlayer>> onEndReached;
    Event<Ref<VideoPlayer>, const std::string&> onError;

private:
    void OnStarted() override { onStarted.CallGuarded(this); }
    void OnEndReached() override { onEndReached.CallGuarded(this); }
    void OnClipMissing() override { onError.CallGuarded(this, "'" + Name() + "' has no video clip"); }

    BOOST_DESCRIBE_CLASS(VideoPlayer, (Playback), (), (), ())
};

} // namespace engine
