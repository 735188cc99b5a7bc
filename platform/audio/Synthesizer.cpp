#include "platform/audio/Synthesizer.h"

#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/base/Finally.h"
#include "engine/base/Format.h"
#include "engine/base/Rounding.h"

#include <fluidsynth.h>

#include <algorithm>
#include <cmath>

namespace platform::audio {

using namespace engine;

namespace {

constexpr int kMelodyChannel = 0;
constexpr int kDrumChannel = 9;
constexpr int kReverbController = 91;
constexpr int kReverbSend = 48;
// How long the last notes of a loop may ring on.
constexpr double kTailSeconds = 4;
// About the time over which the ear adds up loudness.
constexpr double kMomentSeconds = 0.1;
constexpr double kInaudible = 1e-4;

struct Keystroke {
    size_t frame;
    // 0 lifts the key, which thus comes first where one note ends as the next begins.
    int velocity;
    int key;

    auto operator<=>(const Keystroke&) const = default;
};

std::vector<Keystroke> KeystrokesOf(const Score::Part& part)
{
    std::vector<Keystroke> strokes;
    for (const Score::Note& note : part.notes) {
        strokes.push_back({FramesOf(note.start), note.velocity, note.key});
        if (!part.instrument.drum)
            strokes.push_back({FramesOf(note.start + note.held), 0, note.key});
    }
    std::ranges::sort(strokes);
    return strokes;
}

// The root mean square of the loudest moment.
double LoudnessOf(const std::vector<float>& samples)
{
    const size_t moment = FramesOf(kMomentSeconds) * kChannels;
    double loudest = 0;
    const float* const end = samples.data() + samples.size();
    for (const float* sample = samples.data(); sample != end;) {
        double energy = 0;
        for (const float* last = sample + std::min<size_t>(moment, end - sample); sample != last; ++sample)
            energy += *sample * *sample;
        loudest = std::max(loudest, energy);
    }
    return std::sqrt(loudest / moment);
}

// What is longer than the mix goes on where the next round begins.
void AddTo(std::vector<float>& mix, size_t nextRound, const std::vector<float>& samples, float gain)
{
    const float* sample = samples.data();
    const float* const end = sample + samples.size();
    for (size_t start = 0; sample != end; start = nextRound) {
        float* sum = mix.data() + start;
        for (size_t left = std::min<size_t>(mix.size() - start, end - sample); left > 0; --left)
            *sum++ += *sample++ * gain;
    }
}

// Multiplies the samples by a smooth slope that begins at silence.
template<class Iterator>
void Swell(Iterator sample, size_t length)
{
    for (size_t i = 0; i < length; ++i) {
        const float share = static_cast<float>(i) / length;
        *sample++ *= share * share * (3 - 2 * share);
    }
}

fluid_settings_t* NewSettings()
{
    // Without this the library would probe, and complain about, sound cards of its own.
    const char* noDrivers[] = {nullptr};
    fluid_audio_driver_register(noDrivers);
    // It also warns of every channel that is left without an instrument when a font is given back.
    fluid_set_log_function(FLUID_WARN, nullptr, nullptr);

    fluid_settings_t* settings = new_fluid_settings();
    fluid_settings_setnum(settings, "synth.sample-rate", kSampleRate);
    fluid_settings_setint(settings, "synth.polyphony", 64);
    fluid_settings_setint(settings, "synth.lock-memory", 0);
    fluid_settings_setint(settings, "synth.chorus.active", 0);
    fluid_settings_setnum(settings, "synth.reverb.room-size", 0.5);
    fluid_settings_setnum(settings, "synth.reverb.damp", 0.4);
    fluid_settings_setnum(settings, "synth.reverb.level", 0.6);
    return settings;
}

using Synth = std::unique_ptr<fluid_synth_t, void (*)(fluid_synth_t*)>;

Synth NewSynth(fluid_settings_t* settings)
{
    return {new_fluid_synth(settings), delete_fluid_synth};
}

} // namespace

size_t FramesOf(double seconds)
{
    return RoundHalfUp<int64_t>(seconds * kSampleRate);
}

struct Synthesizer::Library {
    std::unique_ptr<fluid_settings_t, void (*)(fluid_settings_t*)> settings{NewSettings(), delete_fluid_settings};
    Synth fontOwner = NewSynth(settings.get());
};

Synthesizer::Synthesizer(const std::string& soundFont)
    : m_library(std::make_unique<Library>())
{
    if (!Files::Exists(soundFont) ||
        fluid_synth_sfload(m_library->fontOwner.get(), soundFont.c_str(), 1) == FLUID_FAILED)
        throw FileError(Format("Cannot load the sound font '{0}'", soundFont));
}

Synthesizer::~Synthesizer() = default;

Recording Synthesizer::Render(const Score& score)
{
    std::vector<float> mix(std::max<size_t>(FramesOf(score.seconds), 1) * kChannels);
    for (const Score::Part& part : score.parts) {
        const std::vector<float> samples = Perform(part, FramesOf(score.seconds + (score.loops ? kTailSeconds : 0)));
        const double loudness = LoudnessOf(samples);
        if (loudness < kInaudible)
            throw ArgumentError(Format("The part of the {0} cannot be heard", part.name));
        AddTo(mix, FramesOf(score.openingSeconds) * kChannels, samples,
              static_cast<float>(GainOf(part.volume) / loudness));
    }
    const auto samplesOf = [&](double seconds) { return std::min(mix.size(), FramesOf(seconds) * kChannels); };
    Swell(mix.begin(), samplesOf(score.riseSeconds));
    if (!score.loops)
        Swell(mix.rbegin(), samplesOf(score.fadeSeconds));

    Recording recording(mix.size());
    std::ranges::transform(mix, recording.begin(), [](float sample) {
        return static_cast<int16_t>(RoundHalfToEven(std::clamp(sample, -1.0f, 1.0f) * kFullScale));
    });
    return recording;
}

std::vector<float> Synthesizer::Perform(const Score::Part& part, size_t frames)
{
    // A new one for each part, because no reset clears all of the previous part's echo.
    const Synth player = NewSynth(m_library->settings.get());
    fluid_synth_t* synth = player.get();
    fluid_sfont_t* font = fluid_synth_get_sfont(m_library->fontOwner.get(), 0);
    fluid_synth_add_sfont(synth, font);
    const Finally giveBack([&] { fluid_synth_remove_sfont(synth, font); });

    std::vector<float> samples(frames * kChannels);
    size_t written = 0;
    const auto writeUpTo = [&](size_t frame) {
        float* at = samples.data() + written * kChannels;
        fluid_synth_write_float(synth, static_cast<int>(frame - written), at, 0, kChannels, at, 1, kChannels);
        written = frame;
    };

    const int channel = part.instrument.drum ? kDrumChannel : kMelodyChannel;
    fluid_synth_program_change(synth, channel, part.instrument.program);
    fluid_synth_cc(synth, channel, kReverbController, kReverbSend);
    for (const Keystroke& stroke : KeystrokesOf(part)) {
        writeUpTo(std::min(stroke.frame, frames));
        fluid_synth_noteon(synth, channel, stroke.key, stroke.velocity);
    }
    writeUpTo(frames);
    return samples;
}

} // namespace platform::audio
