/*
 * Connects the player's three switches to the mixer and the vibration plugin, after waiting for
 * the secondary banks, since muting needs the buses fetched by then.
 */
#include "client/audio/AudioSettings.h"

#include "client/audio/AudioManagerBehaviour.h"
#include "client/common/haptics/HapticPlugin.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(AudioSettings);

BoolSetting AudioSettings::Music{"Music", true};
BoolSetting AudioSettings::SoundFx{"SoundFx", true};
BoolSetting AudioSettings::Vibration{"Vibration", false};

Routine AudioSettings::WaitForAudioManager()
{
    co_await Until([] { return AudioManagerBehaviour::IsSecondaryBanksLoaded; });
    Bind(Music, [](bool isEnabled) { AudioManagerBehaviour::MuteMusic(!isEnabled); });
    Bind(SoundFx, [](bool isEnabled) { AudioManagerBehaviour::MuteSoundFx(!isEnabled); });
    Bind(Vibration, [](bool isEnabled) { Haptic::VibrationSettings::IsEnabled = isEnabled; });
}

void AudioSettings::Bind(BoolSetting& setting, void (*apply)(bool isEnabled))
{
    // The setting is captured by reference, which holds because the settings are static.
    setting.onValueChanged.Add(this, [&setting, apply](bool) { apply(setting.IsEnabled()); });
    // Applies the present value now, without waiting for a change.
    setting.FireCallbacks();
}
