/*
 * Plays, stops and serializes one sound event. Play draws a key, looks up the event on first use,
 * creates an instance if needed and starts it. The key travels in the instance's user data to
 * EventCallback, which creates the voice line when the event asks for it and releases it
 * afterwards. HeldInstance sees to it that each instance has one owner.
 */
#include "client/audio/FMODEventWrapper.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/core/Engine.h"
#include "engine/core/Random.h"
#include "engine/data/JsonMapping.h"

using namespace platform::audio;

namespace Vantor {

BOOST_DESCRIBE_STRUCT(AuthoredSound, (), (Event, Key, AllowFadeout, RandomKeys))

namespace {

const StartupHook kReload{StartupHook::Reset, [] { FMODEventWrapper::isQuitting = false; }};

void CreateVoiceLine(const std::string& key, ProgrammerSound& properties)
{
    if (ContainsText(key, "."))
        return Log::Error("Unimplemented handling of key with file type extension in programmer sound.");
    // Without an entry for the key, `properties` is left as it came.
    if (const std::optional<SoundInfo> info = Studio::Current().GetSoundInfo(key))
        properties = {Studio::Current().CreateSound(*info), info->subsoundIndex};
}

} // namespace

FMODEventWrapper::FMODEventWrapper(const char* path)
    : AuthoredSound{.Event = path}
{}

FMODEventWrapper::FMODEventWrapper(std::string path, std::string key)
    : AuthoredSound{.Event = std::move(path), .Key = std::move(key)}
{}

FMODEventWrapper& FMODEventWrapper::Play(const std::function<void()>& preStartAction)
{
    // Must come before CreateInstance, which copies Key into the instance. The size is passed as
    // the upper bound, so this relies on Integer leaving it out.
    if (!RandomKeys.empty())
        Key = RandomKeys[Random().Integer(0, static_cast<int>(RandomKeys.size()))];
    // The description is kept after the first success; a failed lookup is tried again on the next
    // play.
    if (Event.empty() || (!m_eventDescription && !Lookup()))
        return *this;

    if (IsOneShot() || !m_instance)
        CreateInstance();
    // Runs between creation and start, so a parameter from PlayWithParam is in place when the
    // sound begins.
    if (preStartAction)
        preStartAction();
    m_instance->Start();
    return *this;
}

FMODEventWrapper& FMODEventWrapper::PlayWithParam(std::string_view name, float value)
{
    return Play([&] { SetParameterInternal(name, value); });
}

void FMODEventWrapper::Stop()
{
    if (!m_instance)
        return;
    m_instance->Stop(AllowFadeout ? StopMode::AllowFadeout : StopMode::Immediate);
    m_instance->Release();
}

bool FMODEventWrapper::IsPlaying() const
{
    return m_instance && m_instance->State() != PlaybackState::Stopped;
}

void FMODEventWrapper::FromJson(const Json& json, Dialect dialect)
{
    // The old description and instance belong to the old path; kept, they would make Play sound
    // the former event.
    m_eventDescription = nullptr;
    m_instance.Replace(nullptr);
    // A bare path sets Event alone and leaves the other keys as they were.
    if (json.IsText())
        Event = json.AsText();
    else
        ReadJsonInto<AuthoredSound>(json, *this, dialect);
}

Json FMODEventWrapper::ToJson(Dialect dialect) const
{
    return WriteJson<AuthoredSound>(*this, dialect);
}

bool FMODEventWrapper::Lookup()
{
    Guard([&] { m_eventDescription = Studio::Current().GetEvent(Event); });
    return static_cast<bool>(m_eventDescription);
}

bool FMODEventWrapper::IsOneShot() const
{
    // Snapshots are told by their path, in any case, and never count as one-shots. For the rest
    // the description must already be there, which Play ensures.
    return !ToLower(Event).starts_with("snapshot") && m_eventDescription->IsOneShot();
}

void FMODEventWrapper::CreateInstance()
{
    m_instance.Replace(m_eventDescription->CreateInstance());
    if (Key.empty())
        return;
    m_instance->userData = Key;
    m_instance->callback = &EventCallback;
}

void FMODEventWrapper::SetParameterInternal(std::string_view name, float value)
{
    if (m_instance)
        m_instance->SetParameter(name, value);
}

void FMODEventWrapper::EventCallback(EventInstance::CallbackType type, EventInstance& instance,
                                     ProgrammerSound& properties)
{
    switch (type) {
    case EventInstance::CallbackType::CreateProgrammerSound:
        return CreateVoiceLine(instance.userData.value_or(""), properties);
    case EventInstance::CallbackType::DestroyProgrammerSound:
        // Releases the sound that CreateVoiceLine made for this instance.
        return properties.sound->Release();
    case EventInstance::CallbackType::Destroyed:
        return instance.userData.reset();
    }
}

// A copy starts empty, or two wrappers would release the same instance.
FMODEventWrapper::HeldInstance::HeldInstance(const HeldInstance&)
    : Ref()
{}

FMODEventWrapper::HeldInstance::HeldInstance(HeldInstance&& other) noexcept
{
    std::swap<Ref>(*this, other);
}

// The parameter is taken by value: from a copy it arrives empty, from a move it brings the
// instance along. After the swap it holds the old instance, which its destructor releases.
FMODEventWrapper::HeldInstance& FMODEventWrapper::HeldInstance::operator=(HeldInstance other) noexcept
{
    std::swap<Ref>(*this, other);
    return *this;
}

void FMODEventWrapper::HeldInstance::Replace(Ref<EventInstance> instance)
{
    if (const Ref old = std::exchange<Ref>(*this, instance))
        old->Release();
}

FMODRandomProgrammerEventWrapper::FMODRandomProgrammerEventWrapper(std::string path, std::string key,
                                                                   std::vector<std::string> randomKeys)
    : FMODEventWrapper(std::move(path), std::move(key))
{
    RandomKeys = std::move(randomKeys);
}

// The stem "VO_Ann_Single" with 3 takes gives "VO_Ann_Single_01" to "VO_Ann_Single_03". D2 pads to
// two digits, to match the names of the recordings.
FMODRandomProgrammerEventWrapper::FMODRandomProgrammerEventWrapper(std::string path, std::string_view stem, int takes)
    : FMODEventWrapper(std::move(path), Format("{0}_01", stem))
{
    for (int take = 1; take <= takes; ++take)
        RandomKeys.push_back(Format("{0}_{1:D2}", stem, take));
}

} // namespace Vantor
