/*
 * Gives callers the one vibrator service in a shared slot, which Install refills and the next
 * Current reads.
 */
#include "platform/vibrator/Vibrator.h"

#include "platform/Installed.h"
#include "platform/vibrator/LocalVibrator.h"

namespace platform {

Vibrator& Vibrator::Current()
{
    return *Installed<Vibrator, LocalVibrator>();
}

void Vibrator::Install(std::unique_ptr<Vibrator> service)
{
    Installed<Vibrator, LocalVibrator>() = std::move(service);
}

} // namespace platform
