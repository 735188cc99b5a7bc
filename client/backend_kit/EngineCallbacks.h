#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/RuntimeConfig.h"
#include "engine/core/Class.h"
#include "kit/boundary/qsdkplugin.h"

#include <exception>

// The kit's way into the client. No exception leaves a callback: it waits for the next update of the kit front.
namespace QSDK::EngineCallbacks {

// Lasts as long as the process, whatever becomes of the kit front.
const QSDKCallbackTable& Table();

void Configure(const Class& callbacks, bool verbose, RuntimeConfig::EAssertBehaviour);
// Operations are called on this thread only.
void AdoptCallingThread();

// The oldest one, or null.
std::exception_ptr TakePendingException();

} // namespace QSDK::EngineCallbacks
