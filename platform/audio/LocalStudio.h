#pragma once

#include "engine/base/OrderedMap.h"
#include "platform/audio/Bank.h"
#include "platform/audio/Studio.h"

#include <deque>

namespace platform::audio {

class Mixer;

// Plays the banks of Bank.h. What is playing, and for how long, follows the frames' unscaled time alone, so the game
// behaves the same with and without a mixer that makes it audible.
class LocalStudio final : public Studio {
public:
    using Parameters = engine::OrderedMap<std::string, float>;

    struct Played {
        int64_t frame = 0;
        std::string path;
        // The voice line, if it was given one.
        std::string key;
        Parameters parameters;
    };

    explicit LocalStudio(std::shared_ptr<Mixer> = nullptr);
    ~LocalStudio() override;

    void LoadBank(std::string_view bytes, bool loadSamples) override;
    bool IsAnyBankLoading() const override { return false; }
    engine::Ref<EventDescription> GetEvent(std::string_view path) override;
    engine::Ref<Bus> GetBus(std::string_view path) override;
    std::optional<SoundInfo> GetSoundInfo(std::string_view key) const override;
    engine::Ref<Sound> CreateSound(const SoundInfo&) override;
    void SuspendMixer() override;
    void ResumeMixer() override;
    void Update() override;

    // Every start since the last call, up to the latest thousand.
    std::vector<Played> TakePlayed();
    // Whether it has an instance that has not stopped, on a bus that is not muted.
    bool IsAudible(std::string_view path) const;
    // The paths of all that are so on that bus, one for each instance.
    std::vector<std::string> AudibleOn(const std::string& bus) const;
    bool IsSuspended() const { return m_suspended; }
    // The instances and voice lines that have not been dropped.
    size_t HeldCount() const { return m_instances.size() + m_sounds.size(); }

private:
    class LocalBus;
    class LocalEvent;
    class LocalInstance;
    class LocalSound;

    void RequireNewPaths(const Bank&) const;
    void Record(Played);
    float VolumeOf(std::string_view bus) const;
    void TellVolumes(double fadeSeconds) const;
    bool IsHeld() const;
    void TellMixer() const;

    std::shared_ptr<Mixer> m_mixer;
    std::vector<std::string> m_loadedBanks;
    engine::OrderedMap<std::string, std::shared_ptr<LocalBus>> m_buses;
    engine::OrderedMap<std::string, std::shared_ptr<LocalEvent>> m_events;
    std::vector<Bank::Line> m_lines;
    std::vector<std::unique_ptr<LocalInstance>> m_instances;
    std::vector<std::unique_ptr<LocalSound>> m_sounds;
    std::deque<Played> m_played;
    bool m_suspended = false;
};

} // namespace platform::audio
