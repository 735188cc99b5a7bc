#pragma once

#include "client/Prelude.h"
#include "platform/vibrator/Vibrator.h"

// The game's use of the vibrator service. Where there is none, every call does nothing. Durations are milliseconds.
namespace AndroidVibration {

// The first API level with vibration effects.
inline constexpr int k_ModernAPIVersion = 26;
inline constexpr int kDefaultAmplitude = -1;
inline constexpr int kOnce = platform::Vibrator::Waveform::kOnce;

// Only the first call of a run counts.
void Initialise();
bool HasVibrator();
bool HasAmplitudeControl();

// A vibration to play later. One that is made before Initialise, or on an older system, stays silent.
class VibrationEffect {
public:
    // The amplitude runs up to 1; 0 or less is the device's default.
    static VibrationEffect CreateOneShot(int64_t duration, float amplitude);
    // The timings are off and on in turn, beginning with off.
    static VibrationEffect CreateWaveform(std::vector<int64_t> timings, int repeatAtIndex);
    static VibrationEffect CreateWaveform(std::vector<int64_t> timings, std::vector<int> amplitudes, int repeatAtIndex);

    void Play() const;

private:
    explicit VibrationEffect(platform::Vibrator::Effect);

    std::optional<platform::Vibrator::Effect> m_effect;
};

// These vibrate at once; an older system does so without the amplitudes.
void CreateOneShot(int64_t duration, int amplitude = kDefaultAmplitude);
void CreateWaveform(std::vector<int64_t> timings, int repeat);
void CreateWaveform(std::vector<int64_t> timings, std::vector<int> amplitudes, int repeat);
void Cancel();

} // namespace AndroidVibration
