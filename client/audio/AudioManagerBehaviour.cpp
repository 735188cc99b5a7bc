/*
 * Loads the sound banks in two stages and then controls whole buses or single event instances.
 * Each stage queues its banks through LoadBanks and starts FinishStage on the instance, which
 * waits for the loading to end, fetches the buses and sets the stage's static flag. Mute and stop
 * calls go to those buses, so they have an effect only after a stage has finished. The helpers
 * that take an event instance use no state of the manager.
 */
#include "client/audio/AudioManagerBehaviour.h"

#include "client/audio/AudioTuning.h"
#include "client/audio/FMODEventWrapper.h"
#include "client/session/Tuning.h"
#include "client/startup/AssetBundleLoader.h"
#include "engine/assets/TextAsset.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"

using namespace platform::audio;

REGISTER_CLASS(AudioManagerBehaviour);

namespace {

// The flags are static and would otherwise outlive a reset, letting waiting code run on before the
// banks are back.
const StartupHook kReloadFlags{StartupHook::Reset, &AudioManagerBehaviour::Reload};

StopMode ModeOf(bool immediate)
{
    return immediate ? StopMode::Immediate : StopMode::AllowFadeout;
}

} // namespace

void AudioManagerBehaviour::InitializeMasterBank()
{
    if (!s_instance)
        return;
    // A lambda without captures converts to the plain function pointer that LoadBanks takes.
    LoadBanks([](const AudioTuning& tuning) { return tuning.MasterBanks; });
    s_instance->StartRoutine(s_instance->FinishStage(&IsMasterBankLoaded));
}

void AudioManagerBehaviour::InitializeSecondaryBanks()
{
    if (!s_instance)
        return;
    LoadBanks([](const AudioTuning& tuning) { return tuning.SecondaryBanks; });
    // The lookup runs inside the Guard of LoadBanks, so a fault there costs only the voice banks.
    // One FinishStage then waits for both lists.
    LoadBanks([](const AudioTuning& tuning) { return tuning.LocalizedBankById.At("english").Banks; });
    s_instance->StartRoutine(s_instance->FinishStage(&IsSecondaryBanksLoaded));
}

void AudioManagerBehaviour::Reload()
{
    IsMasterBankLoaded = IsSecondaryBanksLoaded = false;
}

void AudioManagerBehaviour::MuteMusic(bool mute)
{
    if (s_instance)
        Mute(s_instance->m_musicBus, mute);
}

void AudioManagerBehaviour::MuteSoundFx(bool mute)
{
    if (s_instance)
        Mute(s_instance->m_soundFxBus, mute);
}

void AudioManagerBehaviour::FadeMusic(float /*fadeTime*/)
{
    // False lets the events fade out; StopMusic passes true and cuts them off.
    if (s_instance)
        StopAllEvents(s_instance->m_musicBus, false);
}

void AudioManagerBehaviour::StopMusic()
{
    if (s_instance)
        StopAllEvents(s_instance->m_musicBus, true);
}

void AudioManagerBehaviour::ForceStop(bool immediate)
{
    if (s_instance)
        StopAllEvents(s_instance->m_masterBus, immediate);
}

void AudioManagerBehaviour::Suspend()
{
    Studio::Current().SuspendMixer();
}

void AudioManagerBehaviour::Resume()
{
    Studio::Current().ResumeMixer();
}

void AudioManagerBehaviour::PlayEventOnce(std::string_view path)
{
    Guard([&] { Studio::Current().PlayOneShot(path); });
}

void AudioManagerBehaviour::CheckInput(Ref<EventInstance>)
{
    if (!s_instance)
        Log::Warning("Audio Manager not initialized - no audio will play!");
}

Ref<EventDescription> AudioManagerBehaviour::GetDescription(Ref<EventInstance> evt)
{
    return evt ? evt->Description() : nullptr;
}

bool AudioManagerBehaviour::IsOneShot(Ref<EventInstance> evt)
{
    // The test of `evt` comes first because GetDescription returns null for a null instance.
    return evt && GetDescription(evt)->IsOneShot();
}

void AudioManagerBehaviour::PlayEventOnce(Ref<EventInstance> evt)
{
    CheckInput(evt);
    if (evt)
        evt->Start();
}

bool AudioManagerBehaviour::GetIsLoopingEventPlaying(Ref<EventInstance> evt)
{
    CheckInput(evt);
    // A one-shot never counts as a playing loop, so AttemptStopEventOnLoop leaves it alone and
    // PlayEventOnLoop starts it every time.
    if (!evt || IsOneShot(evt))
        return false;
    // Starting counts as well, so a second PlayEventOnLoop right after the first does not restart
    // the loop. In any other state it would be started again.
    return evt->State() == PlaybackState::Playing || evt->State() == PlaybackState::Starting;
}

bool AudioManagerBehaviour::AttemptStopEventOnLoop(Ref<EventInstance> evt)
{
    CheckInput(evt);
    if (!GetIsLoopingEventPlaying(evt))
        return false;
    StopEventOnLoop(evt, true);
    return true;
}

void AudioManagerBehaviour::StopEventOnLoop(Ref<EventInstance> evt, bool immediate)
{
    if (evt)
        evt->Stop(ModeOf(immediate));
}

void AudioManagerBehaviour::PlayEventOnLoop(Ref<EventInstance> evt)
{
    CheckInput(evt);
    if (evt && !GetIsLoopingEventPlaying(evt))
        evt->Start();
}

void AudioManagerBehaviour::OnQuit()
{
    // Stays set until the reset hook in FMODEventWrapper.cpp clears it.
    FMODEventWrapper::isQuitting = true;
}

// A game with some sounds missing is better than a boot that waits for ever: each fault is logged and passed over.
void AudioManagerBehaviour::LoadBanks(std::vector<std::string> (*listOf)(const AudioTuning&))
{
    std::vector<std::string> banks;
    // If the list cannot be read, `banks` stays empty and the stage goes on with nothing to load.
    Guard([&] { banks = listOf(*Tuning::audioTuning()); });
    for (const std::string& bank : banks)
        LoadBank(bank);
}

// The try covers the whole body, so one bad bank does not keep LoadBanks from the ones after it.
void AudioManagerBehaviour::LoadBank(const std::string& bank)
try {
    // A bank named "Master.strings" is loaded without its samples, one named "Music" with them.
    const bool loadSamples = !bank.ends_with(".assets") && !bank.ends_with(".strings");
    if (const Ref<TextAsset> asset = AssetBundleLoader::Load<TextAsset>(bank))
        Studio::Current().LoadBank(asset->Text(), loadSamples);
} catch (...) {
    Log::Exception(std::current_exception(), nullptr, "the bank " + bank);
}

// `isLoaded` must outlive the frames that the routine waits; both callers pass a static flag.
Routine AudioManagerBehaviour::FinishStage(bool* isLoaded)
{
    while (Studio::Current().IsAnyBankLoading())
        co_await NextFrame{};
    // Runs in both stages, so the second fetches the buses afresh. The Guard lets the flag be set
    // even if this fails, or code waiting for it would hang.
    Guard([&] { Init(); });
    *isLoaded = true;
}

void AudioManagerBehaviour::Init()
{
    m_musicBus = Studio::Current().GetBus("bus:/Music");
    m_soundFxBus = Studio::Current().GetBus("bus:/SoundEffects");
    m_masterBus = Studio::Current().GetBus("bus:/");
}

void AudioManagerBehaviour::Mute(Ref<Bus> bus, bool mute)
{
    Guard([&] { bus->SetMute(mute); });
}

void AudioManagerBehaviour::StopAllEvents(Ref<Bus> bus, bool immediate)
{
    Guard([&] { bus->StopAllEvents(ModeOf(immediate)); });
}
