/*
 * Tests the session manager for null before asking whether it is ready, then forwards the event
 * with errors caught by Guard.
 */
#include "client/services/analytics/Firebase.h"

#include "client/session/QSDKManager.h"
#include "engine/base/Log.h"

bool Firebase::IsReady()
{
    return QSDKManager::Instance() && QSDKManager::Instance()->FirebaseReady();
}

void Firebase::LogEvent(std::string_view name, Json::Object parameters)
{
    if (IsReady())
        Guard([&] { platform::EventLog::Current().LogEvent(name, std::move(parameters)); });
}
