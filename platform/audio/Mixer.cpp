#include "platform/audio/Mixer.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <cmath>

namespace platform::audio {

using namespace engine;

namespace {

constexpr double kShortestFadeSeconds = 0.01;
// The sounds leave room for many at once. Played as they are, the game would be quieter than what else a phone plays.
constexpr float kGain = 1.8f;

float PerFrame(double fadeSeconds)
{
    return static_cast<float>(1 / (std::max(fadeSeconds, kShortestFadeSeconds) * kSampleRate));
}

// Many sounds at once are bent into the range, since clipping would crackle.
float Limit(float sample)
{
    constexpr float kKnee = 0.8f;
    const float over = std::abs(sample) - kKnee;
    return over <= 0 ? sample : std::copysign(kKnee + (1 - kKnee) * std::tanh(over / (1 - kKnee)), sample);
}

} // namespace

Mixer::Mixer(std::string soundFont)
    : m_renderer([this, soundFont](const std::stop_token& stop) { RenderQueue(stop, soundFont); })
{}

void Mixer::Prepare(const std::shared_ptr<const Score>& score)
{
    const std::scoped_lock lock(m_mutex);
    Enqueue(score);
}

void Mixer::WaitUntilPrepared()
{
    std::unique_lock lock(m_mutex);
    m_changed.wait(lock, [&] { return m_queue.empty(); });
}

void Mixer::Start(VoiceId id, const std::shared_ptr<const Score>& score, float volume)
{
    const std::scoped_lock lock(m_mutex);
    const Tracks::iterator track = Enqueue(score);
    if (std::erase(m_queue, track))
        m_queue.push_front(track);
    const auto isAboutToBegin = [&](const Voice& voice) {
        return voice.track == track && voice.position == 0 && voice.fadePerFrame == 0;
    };
    if (score->loops || std::ranges::none_of(m_voices, isAboutToBegin))
        m_voices.push_back({.id = id, .track = track, .volume = volume});
}

void Mixer::Stop(VoiceId id, double fadeSeconds)
{
    const std::scoped_lock lock(m_mutex);
    for (Voice& voice : m_voices)
        if (voice.id == id)
            voice.fadePerFrame = std::max(voice.fadePerFrame, PerFrame(fadeSeconds));
}

void Mixer::SetVolume(VoiceId id, float volume, double fadeSeconds)
{
    const std::scoped_lock lock(m_mutex);
    for (Voice& voice : m_voices) {
        if (voice.id != id || voice.volume == volume)
            continue;
        voice.volume = volume;
        voice.gainPerFrame = PerFrame(fadeSeconds);
    }
}

void Mixer::SetHeld(bool held)
{
    const std::scoped_lock lock(m_mutex);
    m_held = held;
}

void Mixer::Mix(std::span<float> output)
{
    std::ranges::fill(output, 0.0f);
    const std::scoped_lock lock(m_mutex);
    if (m_held)
        return;
    for (Voice& voice : m_voices)
        voice.AddTo(output);
    std::erase_if(m_voices, [](const Voice& voice) { return voice.isOver; });
    std::ranges::transform(output, output.begin(), [](float sample) { return Limit(kGain * sample); });
}

void Mixer::Voice::AddTo(std::span<float> output)
{
    const auto& [score, recording] = *track;
    if (!recording || recording->empty()) {
        gain = volume;
        isOver = recording || fadePerFrame > 0;
        return;
    }

    for (size_t frame = 0; frame < output.size() && !isOver; frame += kChannels) {
        gain = std::clamp(volume, gain - gainPerFrame, gain + gainPerFrame);
        for (int channel = 0; channel < kChannels; ++channel)
            output[frame + channel] += (*recording)[position + channel] / kFullScale * gain * fade;
        position += kChannels;
        fade -= fadePerFrame;
        const bool isAtEnd = position == recording->size();
        isOver = fade <= 0 || (isAtEnd && !score->loops);
        if (isAtEnd)
            position = FramesOf(score->openingSeconds) * kChannels;
    }
}

Mixer::Tracks::iterator Mixer::Enqueue(const std::shared_ptr<const Score>& score)
{
    const auto [track, isNew] = m_tracks.try_emplace(score);
    if (isNew) {
        m_queue.push_back(track);
        m_changed.notify_all();
    }
    return track;
}

void Mixer::RenderQueue(const std::stop_token& stop, const std::string& soundFont)
{
    std::optional<Synthesizer> synthesizer;
    try {
        synthesizer.emplace(soundFont);
    } catch (const std::exception& error) {
        Log::Warning(std::string(error.what()) + ", so the game is silent.");
    }

    std::unique_lock lock(m_mutex);
    while (m_changed.wait(lock, stop, [&] { return !m_queue.empty(); }) && !stop.stop_requested()) {
        const Tracks::iterator track = m_queue.front();
        Recording recording;
        lock.unlock();
        if (synthesizer)
            Guard([&] { recording = synthesizer->Render(*track->first); });
        lock.lock();

        track->second = std::move(recording);
        std::erase(m_queue, track);
        m_changed.notify_all();
    }
}

} // namespace platform::audio
