#pragma once

#include "client/common/Singleton.h"
#include "platform/audio/Studio.h"

class AudioTuning;

namespace engine {
class MediaClip;
}

// Loads the banks and holds the buses. Sounds are played through FMODEventWrapper, which does not need it. Without an
// instance only Suspend, Resume and the helpers for instances do anything.
class AudioManagerBehaviour : public PersistentSingleton<AudioManagerBehaviour> {
public:
    using EventInstance = platform::audio::EventInstance;

    // After Tuning::Init. Each stage ends with its flag set, whatever failed on the way.
    static void InitializeMasterBank();
    static void InitializeSecondaryBanks();
    static inline bool IsMasterBankLoaded = false;
    static inline bool IsSecondaryBanksLoaded = false;
    static void Reload();

    static void MuteMusic(bool mute);
    static void MuteSoundFx(bool mute);
    // Each event takes the time that its bank gives it.
    static void FadeMusic(float fadeTime);
    static void StopMusic();
    static void ForceStop(bool immediate);
    static void Suspend();
    static void Resume();
    // Music is an event like any other.
    static void PlayMusic(Ref<MediaClip>, bool /*loop*/) {}

    static void PlayEventOnce(std::string_view path);

    // For code that holds instances of its own.
    static void CheckInput(Ref<EventInstance>);
    static Ref<platform::audio::EventDescription> GetDescription(Ref<EventInstance>);
    static bool IsOneShot(Ref<EventInstance>);
    static void PlayEventOnce(Ref<EventInstance>);
    static bool GetIsLoopingEventPlaying(Ref<EventInstance>);
    static bool AttemptStopEventOnLoop(Ref<EventInstance>);
    static void StopEventOnLoop(Ref<EventInstance>, bool immediate);
    static void PlayEventOnLoop(Ref<EventInstance>);

private:
    using Bus = platform::audio::Bus;

    void OnQuit() override;

    static void LoadBanks(std::vector<std::string> (*listOf)(const AudioTuning&));
    static void LoadBank(const std::string& bank);
    Routine FinishStage(bool* isLoaded);
    void Init();
    static void Mute(Ref<Bus>, bool mute);
    static void StopAllEvents(Ref<Bus>, bool immediate);

    Ref<Bus> m_musicBus;
    Ref<Bus> m_soundFxBus;
    Ref<Bus> m_masterBus;

    BOOST_DESCRIBE_CLASS(AudioManagerBehaviour, (PersistentSingleton<AudioManagerBehaviour>), (), (), ())
};
