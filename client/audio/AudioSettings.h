#pragma once

#include "client/common/GenericSetting.h"
#include "client/common/Singleton.h"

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
