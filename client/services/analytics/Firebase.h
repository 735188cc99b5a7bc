#pragma once

#include "client/Prelude.h"
#include "platform/event_log/EventLog.h"

// The gate before the event log. While the session does not call that ready, an event is dropped and not queued.
namespace Firebase {

bool IsReady();
// Never throws.
void LogEvent(std::string_view name, Json::Object parameters = {});

} // namespace Firebase
