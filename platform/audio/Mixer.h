#pragma once

#include "platform/audio/Synthesizer.h"

#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <span>
#include <thread>

namespace platform::audio {

// Adds up what is sounding. Each score is rendered once, on a thread of the mixer's own, which also loads the sound
// font: neither a frame nor the sound card ever waits for the synthesizer. Any thread may call.
class Mixer {
public:
    using VoiceId = int;

    explicit Mixer(std::string soundFont = Synthesizer::kSoundFont);

    void Prepare(const std::shared_ptr<const Score>&);
    void WaitUntilPrepared();

    // A score that is not ready yet is rendered next and begins then. A voice that does not loop ends by itself, and is
    // left out when another is about to begin the same score: five doors that flip together are not five times as loud.
    void Start(VoiceId, const std::shared_ptr<const Score>&, float volume);
    // Even the shortest change takes a few milliseconds, or it would click.
    void Stop(VoiceId, double fadeSeconds);
    void SetVolume(VoiceId, float volume, double fadeSeconds);
    // While it is held the output is silent and every voice keeps its place.
    void SetHeld(bool);

    // The next samples, left and right in turn, never beyond full scale.
    void Mix(std::span<float> output);

private:
    // A recording is none until it is rendered and empty if that failed; then it never changes.
    using Tracks = std::map<std::shared_ptr<const Score>, std::optional<Recording>>;

    struct Voice {
        void AddTo(std::span<float> output);

        VoiceId id;
        Tracks::iterator track;
        float volume;
        // Follows the volume softly.
        float gain = volume;
        float gainPerFrame = 0;
        float fade = 1;
        float fadePerFrame = 0;
        size_t position = 0;
        bool isOver = false;
    };

    Tracks::iterator Enqueue(const std::shared_ptr<const Score>&);
    void RenderQueue(const std::stop_token&, const std::string& soundFont);

    std::mutex m_mutex;
    std::condition_variable_any m_changed;
    Tracks m_tracks;
    // A track leaves it when it is rendered.
    std::deque<Tracks::iterator> m_queue;
    std::vector<Voice> m_voices;
    bool m_held = false;
    std::jthread m_renderer;
};

} // namespace platform::audio
