#include "tests/content/Loudness.h"

#include "platform/audio/Synthesizer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <vector>

using platform::audio::kChannels;
using platform::audio::kSampleRate;

namespace {

constexpr double kSilence = -70;
// What is so much below the rest counts as a pause.
constexpr double kPause = -10;
constexpr size_t kHopFrames = kSampleRate / 10;
constexpr size_t kHopsInBlock = 4;

// Lets pass what is below its frequency, at it and above it, each with a gain.
class Filter {
public:
    Filter(double frequency, double quality, double below, double at, double above)
    {
        const double k = std::tan(std::numbers::pi * frequency / kSampleRate);
        const double norm = 1 / (1 + k / quality + k * k);
        m_b = {(above + at * k / quality + below * k * k) * norm, 2 * (below * k * k - above) * norm,
               (above - at * k / quality + below * k * k) * norm};
        m_a = {2 * (k * k - 1) * norm, (1 - k / quality + k * k) * norm};
    }

    double Next(double in)
    {
        const double out = m_b[0] * in + m_state[0];
        m_state = {m_b[1] * in - m_a[0] * out + m_state[1], m_b[2] * in - m_a[1] * out};
        return out;
    }

private:
    std::array<double, 3> m_b;
    std::array<double, 2> m_a;
    std::array<double, 2> m_state{};
};

// The ear hears treble more, and deep bass less. The figures are the standard's.
struct Ear {
    Filter treble{1681.974450955533, 0.7071752369554196, 1, 1.2587209302325582, 1.584864701130855};
    Filter bass{38.13547087602444, 0.5003270373238773, 0, 0, 1};
};

double Decibels(double power)
{
    return std::max(kSilence, -0.691 + 10 * std::log10(power));
}

double MeanOfLouderThan(double limit, const std::vector<double>& powers)
{
    double sum = 0;
    int count = 0;
    for (const double power : powers) {
        if (Decibels(power) <= limit)
            continue;
        sum += power;
        ++count;
    }
    return count ? sum / count : 0;
}

} // namespace

double LoudnessOf(std::span<const float> samples)
{
    std::array<Ear, kChannels> ears;
    std::vector<double> hops(samples.size() / (kHopFrames * kChannels) + kHopsInBlock);
    for (size_t i = 0; i < samples.size(); ++i) {
        Ear& ear = ears[i % kChannels];
        const double heard = ear.bass.Next(ear.treble.Next(samples[i]));
        hops[i / (kHopFrames * kChannels)] += heard * heard / (kHopFrames * kHopsInBlock);
    }

    std::vector<double> blocks;
    for (size_t i = 0; i + kHopsInBlock <= hops.size(); ++i)
        blocks.push_back(hops[i] + hops[i + 1] + hops[i + 2] + hops[i + 3]);
    return Decibels(MeanOfLouderThan(Decibels(MeanOfLouderThan(kSilence, blocks)) + kPause, blocks));
}
