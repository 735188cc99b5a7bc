#include "platform/crash_reporter/CrashReporter.h"

#include "platform/Installed.h"
#include "platform/crash_reporter/LocalCrashReporter.h"

namespace platform {

CrashReporter& CrashReporter::Current()
{
    return *Installed<CrashReporter, LocalCrashReporter>();
}

void CrashReporter::Install(std::unique_ptr<CrashReporter> service)
{
    Installed<CrashReporter, LocalCrashReporter>() = std::move(service);
}

} // namespace platform
