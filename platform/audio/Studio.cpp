#include "platform/audio/Studio.h"

#include "engine/core/Engine.h"
#include "platform/audio/LocalStudio.h"

namespace platform::audio {

using namespace engine;

namespace {

struct Installed {
    Installed()
    {
        Engine::Current().Join(FrameStep::Platform, [this] { studio->Update(); });
    }

    std::unique_ptr<Studio> studio = std::make_unique<LocalStudio>();
};

} // namespace

Studio& Studio::Current()
{
    return *Service<Installed>().studio;
}

void Studio::Install(std::unique_ptr<Studio> studio)
{
    Service<Installed>().studio = std::move(studio);
}

void Studio::PlayOneShot(std::string_view path)
{
    const Ref<EventInstance> instance = GetEvent(path)->CreateInstance();
    instance->Start();
    instance->Release();
}

} // namespace platform::audio
