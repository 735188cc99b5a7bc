#pragma once

#include "client/Prelude.h"
#include "engine/data/Json.h"
#include "engine/data/Type.h"
#include "platform/audio/Studio.h"

#include <functional>
#include <string>
#include <vector>

namespace Vantor {

// What an asset or a template says of a sound: these keys, or the bare path.
struct AuthoredSound {
    // Empty for no sound.
    std::string Event;
    // The voice line of each new instance; empty for none.
    std::string Key;
    bool AllowFadeout = false;
    // Every play draws its `Key` from these, if there are any. They stand here and not in the random wrapper, so that
    // it loses nothing when it is stored as a plain one.
    std::vector<std::string> RandomKeys;
};

// A sound event or a snapshot of the mixer. Hold one by reference to stop it later: a copy has not played yet.
class FMODEventWrapper : public AuthoredSound {
public:
    static inline bool isQuitting = false;

    FMODEventWrapper() = default;
    FMODEventWrapper(const char* path);
    FMODEventWrapper(std::string path, std::string key = {});

    // A one-shot gets a new instance each time, and the old one sounds on. Music, loops and snapshots begin again. An
    // event that no loaded bank holds is logged.
    FMODEventWrapper& Play(const std::function<void()>& preStartAction = {});
    FMODEventWrapper& PlayWithParam(std::string_view name, float value);
    // Both concern the latest instance. After a stop it counts as playing until the next frame, or until it has faded.
    void Stop();
    bool IsPlaying() const;

    void FromJson(const Json&, Dialect);
    Json ToJson(Dialect) const;

private:
    using EventInstance = platform::audio::EventInstance;

    // Releases its instance when it lets go of it, and never shares it.
    struct HeldInstance : Ref<EventInstance> {
        HeldInstance() = default;
        HeldInstance(const HeldInstance&);
        HeldInstance(HeldInstance&&) noexcept;
        HeldInstance& operator=(HeldInstance) noexcept;
        ~HeldInstance() { Replace(nullptr); }

        void Replace(Ref<EventInstance>);
    };

    bool Lookup();
    bool IsOneShot() const;
    void CreateInstance();
    void SetParameterInternal(std::string_view name, float value);
    static void EventCallback(EventInstance::CallbackType, EventInstance&, platform::audio::ProgrammerSound&);

    Ref<platform::audio::EventDescription> m_eventDescription;
    HeldInstance m_instance;
};

class FMODRandomProgrammerEventWrapper : public FMODEventWrapper {
public:
    using FMODEventWrapper::FMODEventWrapper;
    FMODRandomProgrammerEventWrapper(std::string path, std::string key, std::vector<std::string> randomKeys);
    // With the keys "<stem>_01" to "<stem>_<takes>".
    FMODRandomProgrammerEventWrapper(std::string path, std::string_view stem, int takes);
};

} // namespace Vantor

using Vantor::FMODEventWrapper;
using Vantor::FMODRandomProgrammerEventWrapper;
