#include "client/session/QSDKCallbacks.h"

#include "client/pvp/matchmaking/VireoManager.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(QSDKCallbacks);

void QSDKCallbacks::Initialize_Vireo_Created()
{
    VireoManager::Instance()->Initialize_Vireo_Created();
}

void QSDKCallbacks::Initialize_Vireo_Connected(Param info)
{
    VireoManager::Instance()->Initialize_Vireo_Connected(info);
}

void QSDKCallbacks::Initialize_Vireo_Disconnect(Param info)
{
    VireoManager::Instance()->Initialize_Vireo_Disconnect(info);
}

void QSDKCallbacks::Initialize_Vireo_Authenticated(Param info)
{
    VireoManager::Instance()->Initialize_Vireo_Authenticated(info);
}

void QSDKCallbacks::HandleVireoFatalError(Param error)
{
    VireoManager::Instance()->HandleVireoFatalError(error);
}

void QSDKCallbacks::Vireo_Server_Request_Callback(Param data, Param, Param)
{
    VireoManager::Instance()->VireoServerRequestCallback(data);
}

void QSDKCallbacks::Vireo_Matchmake_Callback(Param data, Param, Param)
{
    VireoManager::Instance()->Vireo_Matchmake_Callback(data);
}

void QSDKCallbacks::Vireo_Cancel_Matchmaking_Callback(Param data, Param, Param)
{
    VireoManager::Instance()->Vireo_Cancel_Matchmaking_Callback(data);
}

void QSDKCallbacks::Vireo_Match_Ping_Callback(Param data, Param, Param)
{
    VireoManager::Instance()->VireoMatchPingCallback(data);
}

void QSDKCallbacks::Vireo_Event_Prematch(Param data, Param, Param)
{
    VireoManager::Instance()->HandleVireoEventPrematch(data);
}

void QSDKCallbacks::Vireo_Event_Matched(Param data, Param, Param)
{
    VireoManager::Instance()->HandleVireoEventMatched(data);
}

void QSDKCallbacks::Vireo_Event_Match_End(Param data, Param, Param)
{
    VireoManager::Instance()->HandleVireoEventMatchEnd(data);
}

void QSDKCallbacks::Vireo_Event_MatchmakingCancelled(Param data, Param, Param)
{
    VireoManager::Instance()->HandleVireoEventMatchmakingCancelled(data);
}

void QSDKCallbacks::Vireo_Event_MatchmakingError(Param data, Param, Param)
{
    VireoManager::Instance()->HandleVireoEventMatchmakingError(data);
}

void QSDKCallbacks::Vireo_Event_Error(Param data, Param, Param)
{
    VireoManager::Instance()->HandleVireoEventError(data);
}

void QSDKCallbacks::Vireo_Event_Log(Param data, Param, Param)
{
    VireoManager::Instance()->HandleVireoEventLog(data);
}

void QSDKCallbacks::Vireo_Event_Broadcast(Param data, Param nonFatalError, Param errorString)
{
    VireoManager::Instance()->HandleVireoEventBroadcast(data, nonFatalError, errorString);
}
