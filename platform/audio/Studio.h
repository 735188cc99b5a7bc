#pragma once

#include "engine/base/Error.h"
#include "engine/base/Ref.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

// The audio middleware. It owns all that is declared here and hands out references, which are empty once it has dropped
// their target. For the main thread.
namespace platform::audio {

// No loaded bank holds an event or a bus of that path.
struct NotFoundError : engine::LookupError {
    using LookupError::LookupError;
};

enum class StopMode { AllowFadeout, Immediate };
enum class PlaybackState { Starting, Playing, Stopping, Stopped };

// Where a voice line lies in the audio tables of the banks.
struct SoundInfo {
    std::string key;
    int subsoundIndex = 0;
};

// A voice line that is ready to be played.
class Sound : public engine::Tracked {
public:
    virtual void Release() = 0;
};

// The place in an event that the game fills with a voice line.
struct ProgrammerSound {
    engine::Ref<Sound> sound;
    int subsoundIndex = 0;
};

class EventDescription;

// One sounding of an event. It is dropped in the first frame in which it is both released and stopped.
class EventInstance : public engine::Tracked {
public:
    enum class CallbackType { CreateProgrammerSound, DestroyProgrammerSound, Destroyed };
    // A plain function, because whoever made the instance may be long gone. It must not make instances.
    using Callback = void (*)(CallbackType, EventInstance&, ProgrammerSound&);

    virtual engine::Ref<EventDescription> Description() const = 0;
    // From the beginning, also when it is playing.
    virtual void Start() = 0;
    // Even when it is cut, it is stopping until the next frame.
    virtual void Stop(StopMode) = 0;
    // It sounds on to its end.
    virtual void Release() = 0;
    // Counts from the next start.
    virtual void SetParameter(std::string_view name, float value) = 0;
    virtual PlaybackState State() const = 0;

    std::optional<std::string> userData;
    Callback callback = nullptr;
};

class EventDescription : public engine::Tracked {
public:
    // Whether it ends by itself.
    virtual bool IsOneShot() const = 0;
    virtual engine::Ref<EventInstance> CreateInstance() = 0;
};

// What is done to a bus is done to the buses below it, too.
class Bus : public engine::Tracked {
public:
    virtual void SetMute(bool) = 0;
    virtual void StopAllEvents(StopMode) = 0;
};

class Studio {
public:
    // A silent local one, unless another was installed in this run of the engine.
    static Studio& Current();
    static void Install(std::unique_ptr<Studio>);

    virtual ~Studio() = default;

    // Throws for a faulty bank and then keeps nothing of it. A bank that is loaded already is left alone. Without its
    // samples a sound is prepared only when it is first played.
    virtual void LoadBank(std::string_view bytes, bool loadSamples) = 0;
    virtual bool IsAnyBankLoading() const = 0;

    // Both throw NotFoundError. The paths begin with "event:/" or "snapshot:/", and with "bus:/".
    virtual engine::Ref<EventDescription> GetEvent(std::string_view path) = 0;
    virtual engine::Ref<Bus> GetBus(std::string_view path) = 0;
    // Starts an instance that nobody holds.
    void PlayOneShot(std::string_view path);

    virtual std::optional<SoundInfo> GetSoundInfo(std::string_view key) const = 0;
    virtual engine::Ref<Sound> CreateSound(const SoundInfo&) = 0;

    // All sounds stand still meanwhile. The calls are not counted: the last one holds.
    virtual void SuspendMixer() = 0;
    virtual void ResumeMixer() = 0;

    // Comes once a frame, also while the engine is paused.
    virtual void Update() = 0;
};

} // namespace platform::audio
