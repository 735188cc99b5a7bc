#include "platform/audio/LocalStudio.h"

#include "engine/base/Format.h"
#include "engine/base/Rounding.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "platform/audio/Mixer.h"

#include <algorithm>
#include <limits>
#include <set>

namespace platform::audio {

using namespace engine;

namespace {

constexpr size_t kPlayedLimit = 1000;

bool IsAtOrBelow(std::string_view bus, const std::string& parent)
{
    return bus == parent || bus.starts_with(parent.ends_with('/') ? parent : parent + '/');
}

} // namespace

class LocalStudio::LocalSound final : public Sound {
public:
    LocalSound(LocalStudio& studio, Bank::Line line)
        : line(std::move(line))
        , m_studio(studio)
    {}

    void Release() override
    {
        std::erase_if(m_studio.m_sounds, [released = this](const auto& sound) { return sound.get() == released; });
    }

    const Bank::Line line;

private:
    LocalStudio& m_studio;
};

class LocalStudio::LocalEvent final : public EventDescription {
public:
    LocalEvent(LocalStudio& studio, std::string path, Bank::Entry sound)
        : path(std::move(path))
        , sound(std::move(sound))
        , m_studio(studio)
    {}

    bool IsOneShot() const override { return !sound.scores.front()->loops; }
    Ref<EventInstance> CreateInstance() override;

    double FadeSeconds() const { return sound.scores.front()->fadeSeconds; }

    const std::shared_ptr<const Score>& ScoreFor(const Parameters& parameters)
    {
        const int last = static_cast<int>(sound.scores.size()) - 1;
        if (!sound.parameter.empty())
            return sound.scores[std::clamp(RoundHalfUp(parameters.ValueOr(sound.parameter, 0)), 0, last)];
        // What starts together sounds once, so it shares a turn.
        if (std::exchange(m_lastFrame, Clock::FrameCount()) != Clock::FrameCount())
            m_turn = m_turn == last ? 0 : m_turn + 1;
        return sound.scores[m_turn];
    }

    const std::string path;
    const Bank::Entry sound;

private:
    LocalStudio& m_studio;
    int m_turn = -1;
    int64_t m_lastFrame = -1;
};

class LocalStudio::LocalInstance final : public EventInstance {
public:
    LocalInstance(LocalStudio& studio, LocalEvent& event)
        : event(event)
        , m_studio(studio)
    {}

    Ref<EventDescription> Description() const override { return &event; }
    void Release() override { m_released = true; }
    void SetParameter(std::string_view name, float value) override { m_parameters.Set(name, value); }
    PlaybackState State() const override { return m_state; }

    void Start() override
    {
        End();
        Notify(CallbackType::CreateProgrammerSound);
        const Ref<LocalSound> voice = m_line.sound.As<LocalSound>();
        const Bank::Line line = voice ? voice->line : Bank::Line{};
        const std::shared_ptr<const Score>& score = event.ScoreFor(m_parameters);

        m_state = PlaybackState::Starting;
        m_secondsLeft = score->loops ? std::numeric_limits<double>::infinity() : std::max(score->seconds, line.seconds);
        m_studio.Record({Clock::FrameCount(), event.path, line.key, m_parameters});
        if (m_studio.m_mixer) {
            m_studio.m_mixer->Stop(InstanceId(), 0);
            m_studio.m_mixer->Start(InstanceId(), score, m_studio.VolumeOf(event.sound.bus));
        }
        TellDucks();
    }

    void Stop(StopMode mode) override
    {
        if (m_state == PlaybackState::Stopped)
            return;
        const double fadeSeconds = mode == StopMode::AllowFadeout ? event.FadeSeconds() : 0;
        m_state = PlaybackState::Stopping;
        m_secondsLeft = std::min(m_secondsLeft, fadeSeconds);
        if (m_studio.m_mixer)
            m_studio.m_mixer->Stop(InstanceId(), fadeSeconds);
    }

    void Advance(double seconds)
    {
        if (m_state == PlaybackState::Starting)
            m_state = PlaybackState::Playing;
        if (Stopwatch::Reaches(seconds, m_secondsLeft))
            End();
        m_secondsLeft -= seconds;
        if (IsDone())
            Notify(CallbackType::Destroyed);
    }

    bool IsDone() const { return m_released && m_state == PlaybackState::Stopped; }

    LocalEvent& event;

private:
    void End()
    {
        if (std::exchange(m_state, PlaybackState::Stopped) == PlaybackState::Stopped)
            return;
        TellDucks();
        if (m_line.sound)
            Notify(CallbackType::DestroyProgrammerSound);
    }

    void TellDucks() const
    {
        if (!event.sound.ducks.empty())
            m_studio.TellVolumes(event.FadeSeconds());
    }

    void Notify(CallbackType type)
    {
        if (callback)
            callback(type, *this, m_line);
    }

    LocalStudio& m_studio;
    Parameters m_parameters;
    ProgrammerSound m_line;
    PlaybackState m_state = PlaybackState::Stopped;
    double m_secondsLeft = 0;
    bool m_released = false;
};

Ref<EventInstance> LocalStudio::LocalEvent::CreateInstance()
{
    return m_studio.m_instances.emplace_back(std::make_unique<LocalInstance>(m_studio, *this)).get();
}

class LocalStudio::LocalBus final : public Bus {
public:
    LocalBus(LocalStudio& studio, std::string path)
        : m_studio(studio)
        , m_path(std::move(path))
    {}

    void SetMute(bool mute) override
    {
        m_muted = mute;
        m_studio.TellVolumes(0);
    }

    void StopAllEvents(StopMode mode) override
    {
        for (const auto& instance : m_studio.m_instances)
            if (IsAtOrBelow(instance->event.sound.bus, m_path))
                instance->Stop(mode);
    }

    bool Mutes(std::string_view bus) const { return m_muted && IsAtOrBelow(bus, m_path); }

private:
    LocalStudio& m_studio;
    std::string m_path;
    bool m_muted = false;
};

LocalStudio::LocalStudio(std::shared_ptr<Mixer> mixer)
    : m_mixer(std::move(mixer))
{}

LocalStudio::~LocalStudio() = default;

void LocalStudio::LoadBank(std::string_view bytes, bool loadSamples)
{
    if (std::ranges::count(m_loadedBanks, bytes))
        return;
    const Bank bank = Bank::Parse(bytes);
    RequireNewPaths(bank);

    m_loadedBanks.emplace_back(bytes);
    m_lines.insert(m_lines.end(), bank.lines.begin(), bank.lines.end());
    for (const std::string& path : bank.buses)
        if (!m_buses.Contains(path))
            m_buses.Add(path, std::make_shared<LocalBus>(*this, path));
    for (const Bank::Entry& sound : bank.sounds) {
        for (const std::string& path : sound.events)
            m_events.Add(path, std::make_shared<LocalEvent>(*this, path, sound));
        if (m_mixer && loadSamples)
            for (const auto& score : sound.scores)
                m_mixer->Prepare(score);
    }
}

void LocalStudio::RequireNewPaths(const Bank& bank) const
{
    std::set<std::string_view> paths;
    for (const Bank::Entry& sound : bank.sounds)
        for (const std::string& path : sound.events)
            if (m_events.Contains(path) || !paths.insert(path).second)
                throw FormatError(Format("The event '{0}' has two sounds", path));
}

Ref<EventDescription> LocalStudio::GetEvent(std::string_view path)
{
    if (const auto* event = m_events.Find(path))
        return event->get();
    throw NotFoundError(Format("Event not found: '{0}'", path));
}

Ref<Bus> LocalStudio::GetBus(std::string_view path)
{
    if (const auto* bus = m_buses.Find(path))
        return bus->get();
    throw NotFoundError(Format("Bus not found: '{0}'", path));
}

std::optional<SoundInfo> LocalStudio::GetSoundInfo(std::string_view key) const
{
    const auto line = std::ranges::find(m_lines, key, &Bank::Line::key);
    if (line == m_lines.end())
        return {};
    return SoundInfo{line->key, static_cast<int>(line - m_lines.begin())};
}

Ref<Sound> LocalStudio::CreateSound(const SoundInfo& info)
{
    return m_sounds.emplace_back(std::make_unique<LocalSound>(*this, m_lines.at(info.subsoundIndex))).get();
}

void LocalStudio::SuspendMixer()
{
    m_suspended = true;
    TellMixer();
}

void LocalStudio::ResumeMixer()
{
    m_suspended = false;
    TellMixer();
}

void LocalStudio::Update()
{
    TellMixer();
    if (IsHeld())
        return;
    for (const auto& instance : m_instances)
        instance->Advance(Clock::UnscaledFrameTime());
    std::erase_if(m_instances, [](const auto& instance) { return instance->IsDone(); });
}

std::vector<LocalStudio::Played> LocalStudio::TakePlayed()
{
    const std::deque<Played> played = std::exchange(m_played, {});
    return {played.begin(), played.end()};
}

bool LocalStudio::IsAudible(std::string_view path) const
{
    return std::ranges::any_of(m_instances, [&](const auto& instance) {
        const LocalEvent& event = instance->event;
        return event.path == path && instance->State() != PlaybackState::Stopped && VolumeOf(event.sound.bus) > 0;
    });
}

std::vector<std::string> LocalStudio::AudibleOn(const std::string& bus) const
{
    std::vector<std::string> paths;
    for (const auto& instance : m_instances)
        if (IsAtOrBelow(instance->event.sound.bus, bus) && instance->State() != PlaybackState::Stopped &&
            IsAudible(instance->event.path))
            paths.push_back(instance->event.path);
    return paths;
}

void LocalStudio::Record(Played played)
{
    if (m_played.size() == kPlayedLimit)
        m_played.pop_front();
    m_played.push_back(std::move(played));
}

float LocalStudio::VolumeOf(std::string_view bus) const
{
    if (std::ranges::any_of(m_buses, [&](const auto& entry) { return entry.second->Mutes(bus); }))
        return 0;
    float volume = 1;
    for (const auto& instance : m_instances)
        for (const Bank::Duck& duck : instance->event.sound.ducks)
            if (instance->State() != PlaybackState::Stopped && IsAtOrBelow(bus, duck.bus))
                volume = std::min(volume, duck.volume);
    return volume;
}

void LocalStudio::TellVolumes(double fadeSeconds) const
{
    if (!m_mixer)
        return;
    for (const auto& instance : m_instances)
        m_mixer->SetVolume(instance->InstanceId(), VolumeOf(instance->event.sound.bus), fadeSeconds);
}

bool LocalStudio::IsHeld() const
{
    return m_suspended || Engine::Current().IsPaused();
}

void LocalStudio::TellMixer() const
{
    if (m_mixer)
        m_mixer->SetHeld(IsHeld());
}

} // namespace platform::audio
