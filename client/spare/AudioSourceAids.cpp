/*
 * Mutes a neighbouring AudioSource by the player's setting for music or effects, and plays clips
 * picked at random from a list.
 */
#include "client/spare/AudioSourceAids.h"

#include "client/audio/AudioSettings.h"
#include "engine/core/Random.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Playback.h"

REGISTER_CLASS(AudioSettingsEnforcer);
REGISTER_CLASS(RandomAudioClipPicker);

void AudioSettingsEnforcer::OnStart()
{
    // The setting is read only here, so a later change does not reach the source.
    const BoolSetting& setting = audioType == AudioType::Music ? AudioSettings::Music : AudioSettings::SoundFx;
    if (const Ref<AudioSource> source = GetComponent<AudioSource>())
        source->mute = !setting.IsEnabled();
}

void RandomAudioClipPicker::Play()
{
    if (clips.empty())
        return;
    source->clip = clips[Random().Integer(0, static_cast<int>(clips.size()))];
    source->Play();
}

void RandomAudioClipPicker::OnStart()
{
    if (playOnStart)
        Play();
}
