#include "client/audio/SoundBehaviours.h"

#include "client/audio/AudioManagerBehaviour.h"
#include "engine/base/Log.h"
#include "engine/controls/Button.h"
#include "engine/controls/DropDown.h"
#include "engine/controls/Toggle.h"
#include "engine/core/RegisterClass.h"
#include "engine/physics/Collider.h"

#include <algorithm>

REGISTER_CLASS(ClickSoundBehaviour);
REGISTER_CLASS(ToggleSoundBehaviour);
REGISTER_CLASS(DropDownSoundBehaviour);
REGISTER_CLASS(AudioAnimationEvent);
REGISTER_CLASS(AudioCollisionTrigger);

void SelectableSoundBehaviour::OnWake()
{
    m_fmodEvents = Owner()->GetComponents<SoundEmitter>();
    OnAwake();
}

void SelectableSoundBehaviour::PlaySound()
{
    // The first questions of a boot come ahead of the banks.
    if (!AudioManagerBehaviour::IsMasterBankLoaded)
        return;
    const auto enabled = std::ranges::find_if(m_fmodEvents, &SoundEmitter::IsEnabled);
    if (enabled != m_fmodEvents.end())
        (*enabled)->Play();
    else if (!m_fmodEvents.empty())
        m_fmodEvents.front()->Play();
}

void ClickSoundBehaviour::OnTap(Ref<Component> part, const Callback<>& action)
{
    const Ref<Button> button = part ? part->GetComponent<Button>() : nullptr;
    if (!button)
        return;
    button->onClick.Clear();
    // One that has not woken yet adds its click when it does.
    if (const auto click = part->GetComponent<ClickSoundBehaviour>(); click && part->Owner()->IsActiveInHierarchy())
        click->AddClickBehavior();
    button->onClick.Add(action);
}

void ClickSoundBehaviour::AddClickBehavior()
{
    GetComponent<Button>()->onClick.Add(this, &ClickSoundBehaviour::PlaySound);
}

void ToggleSoundBehaviour::OnAwake()
{
    GetComponent<Toggle>()->onValueChanged.Add(this, [this](bool) { PlaySound(); });
}

void DropDownSoundBehaviour::OnAwake()
{
    GetComponent<DropDown>()->onTap.Add(this, &DropDownSoundBehaviour::PlaySound);
}

void AudioAnimationEvent::PlayFMODAnimationEvent(std::string path)
{
    if (path.empty())
        return;
    // The wrapper that is replaced releases its instance.
    m_audioevent = path;
    m_audioevent.AllowFadeout = true;
    m_audioevent.Play();
    Log::Info("played Animaion Event" + path);
}

void AudioAnimationEvent::StopFMODAmimationEvent(std::string path)
{
    if (!path.empty())
        m_audioevent.Stop();
}

void AudioCollisionTrigger::OnTriggerEnter(const Contact& contact)
{
    Check(*contact.other);
}

void AudioCollisionTrigger::OnCollisionEnter(const Contact& contact)
{
    if (contact.relativeVelocity.LengthSquared() >= minimumInpactForce)
        Check(*contact.other);
}

void AudioCollisionTrigger::Check(const Collider& collider) const
{
    if (collider.Owner()->tag == checkTag)
        AudioManagerBehaviour::PlayEventOnce(audioEvent);
}
