#include "platform/vibrator/Vibrator.h"

#include "engine/core/Engine.h"
#include "platform/vibrator/LocalVibrator.h"

namespace platform {

namespace {

struct Installed {
    std::unique_ptr<Vibrator> vibrator = std::make_unique<LocalVibrator>();
};

} // namespace

Vibrator& Vibrator::Current()
{
    return *engine::Service<Installed>().vibrator;
}

void Vibrator::Install(std::unique_ptr<Vibrator> vibrator)
{
    engine::Service<Installed>().vibrator = std::move(vibrator);
}

} // namespace platform
