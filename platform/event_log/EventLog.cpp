#include "platform/event_log/EventLog.h"

#include "platform/Installed.h"
#include "platform/event_log/LocalEventLog.h"

namespace platform {

EventLog& EventLog::Current()
{
    return *Installed<EventLog, LocalEventLog>();
}

void EventLog::Install(std::unique_ptr<EventLog> service)
{
    Installed<EventLog, LocalEventLog>() = std::move(service);
}

} // namespace platform
