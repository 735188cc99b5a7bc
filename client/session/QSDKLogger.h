#pragma once

#include "client/Prelude.h"

// Sends what the common runtime logs to the channel of its context.
namespace QSDKLogger {

// Runs ahead of the first scene. A second call installs no second handler.
void CaptureVantorLogs();

} // namespace QSDKLogger
