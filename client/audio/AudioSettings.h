#pragma once

#include "client/common/GenericSetting.h"
#include "client/common/Singleton.h"

#include <boost/describe/enum.hpp>

// The player's switches. They take effect once all banks are loaded, and from then on at once.
class AudioSettings : public PersistentSingleton<AudioSettings> {
public:
    static BoolSetting Music;
    static BoolSetting SoundFx;
    static BoolSetting Vibration;

private:
    void OnStart() override { StartRoutine(WaitForAudioManager()); }
    Routine WaitForAudioManager();
    void Bind(BoolSetting&, void (*apply)(bool isEnabled));

    BOOST_DESCRIBE_CLASS(AudioSettings, (PersistentSingleton<AudioSettings>), (), (), ())
};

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
