#include "client/session/QSDKLogger.h"

#include "client/common/Logging.h"
#include "engine/core/Engine.h"

namespace QSDKLogger {

const StartupHook kInitBeforeSceneLoad{StartupHook::BeforeFirstScene, &CaptureVantorLogs};

void CaptureVantorLogs()
{
    // A channel is a tag in the engine's log, which is just what the default handler writes.
    const Logging::LogMessageHandlerDelegate toChannel = &Logging::DefaultMessageHandler;
    Logging::LogMessageHandler.Remove(toChannel);
    Logging::LogMessageHandler.Add(toChannel);
    Logging::LogMessage(MessageContext::Common, "Initialized QSDKLogger");
}

} // namespace QSDKLogger
