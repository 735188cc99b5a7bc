#include "platform/attribution/Attribution.h"

#include "platform/Installed.h"
#include "platform/attribution/LocalAttribution.h"

namespace platform {

Attribution& Attribution::Current()
{
    return *Installed<Attribution, LocalAttribution>();
}

void Attribution::Install(std::unique_ptr<Attribution> service)
{
    Installed<Attribution, LocalAttribution>() = std::move(service);
}

} // namespace platform
