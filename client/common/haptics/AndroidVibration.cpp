/*
 * Plays vibrations on the device's vibrator through one shared connection. Initialise connects
 * once and keeps the abilities, which the other functions read to decide whether to play and in
 * what form. Stored effects are checked when they are made and again when they are played, while
 * the immediate functions connect by themselves and leave out amplitudes below API level 26.
 */
#include "client/common/haptics/AndroidVibration.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Rounding.h"
#include "engine/core/Engine.h"
#include "engine/device/Application.h"

namespace AndroidVibration {

using platform::Vibrator;

namespace {

struct Connection {
    // Kept apart from the abilities so that a failed connection is not tried again.
    bool initialized = false;
    std::optional<Vibrator::Abilities> abilities;
};

const std::optional<Vibrator::Abilities>& Abilities()
{
    return Service<Connection>().abilities;
}

bool UsesModernApi()
{
    return Abilities() && Abilities()->apiLevel >= k_ModernAPIVersion;
}

int DefaultAmplitude()
{
    return Abilities() ? Abilities()->defaultAmplitude : kDefaultAmplitude;
}

void VibrateIfConnected(const Vibrator::Effect& effect)
{
    if (Abilities())
        Vibrator::Current().Vibrate(effect);
}

} // namespace

void Initialise()
{
    Connection& connection = Service<Connection>();
    if (std::exchange(connection.initialized, true))
        return;
    Log::Info(Format("Android Vibration Initialise platform={0}", Application::kPlatformName));

    connection.abilities = Vibrator::Current().Connect();
    if (!connection.abilities)
        return;
    Log::Info(Format("Android Vibration support: Use modern API:{0}, Supports vibration:{1}, "
                     "Supports Amplitude Control:{2}",
                     UsesModernApi(), HasVibrator(), HasAmplitudeControl()));
}

bool HasVibrator()
{
    return Abilities() && Abilities()->hasMotor;
}

bool HasAmplitudeControl()
{
    // An older system reports false whatever its motor can do, because amplitudes are not passed
    // on to it.
    return UsesModernApi() && Abilities()->hasAmplitudeControl;
}

VibrationEffect::VibrationEffect(Vibrator::Effect effect)
{
    if (UsesModernApi())
        m_effect = std::move(effect);
}

VibrationEffect VibrationEffect::CreateOneShot(int64_t duration, float amplitude)
{
    // Maps a positive amplitude to 1 through 255, so that a faint one does not become 0: 0.2 gives
    // 50 + 1 = 51 and 1 gives 255.
    const int strength = amplitude > 0 ? RoundTowardZero(amplitude * 254) + 1 : DefaultAmplitude();
    return VibrationEffect(Vibrator::OneShot{duration, strength});
}

VibrationEffect VibrationEffect::CreateWaveform(std::vector<int64_t> timings, int repeatAtIndex)
{
    return CreateWaveform(std::move(timings), {}, repeatAtIndex);
}

VibrationEffect VibrationEffect::CreateWaveform(std::vector<int64_t> timings, std::vector<int> amplitudes,
                                                int repeatAtIndex)
{
    return VibrationEffect(Vibrator::Waveform{std::move(timings), std::move(amplitudes), repeatAtIndex});
}

void VibrationEffect::Play() const
{
    if (m_effect && HasVibrator())
        Vibrator::Current().Vibrate(*m_effect);
}

void CreateOneShot(int64_t duration, int amplitude)
{
    Initialise();
    Vibrator::OneShot shot{duration};
    // Here the amplitude is already a device strength, unlike the fraction that VibrationEffect
    // takes; -1 is replaced by the device's own default. Older systems keep the amplitude that
    // OneShot starts with.
    if (UsesModernApi())
        shot.amplitude = amplitude == kDefaultAmplitude ? DefaultAmplitude() : amplitude;
    VibrateIfConnected(shot);
}

void CreateWaveform(std::vector<int64_t> timings, int repeat)
{
    CreateWaveform(std::move(timings), {}, repeat);
}

void CreateWaveform(std::vector<int64_t> timings, std::vector<int> amplitudes, int repeat)
{
    Initialise();
    // An empty list stands for no amplitudes, the same form that the overload without them passes.
    if (!UsesModernApi())
        amplitudes.clear();
    VibrateIfConnected(Vibrator::Waveform{std::move(timings), std::move(amplitudes), repeat});
}

void Cancel()
{
    Initialise();
    if (Abilities())
        Vibrator::Current().Cancel();
}

} // namespace AndroidVibration
