#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/Param.h"

#include <boost/describe/class.hpp>

// What the kit calls by name. So far only what it has to tell of the matchmaking service.
struct QSDKCallbacks {
    static void Initialize_Vireo_Created();
    static void Initialize_Vireo_Connected(Param info);
    static void Initialize_Vireo_Disconnect(Param info);
    static void Initialize_Vireo_Authenticated(Param info);
    static void HandleVireoFatalError(Param error);
    static void Vireo_Server_Request_Callback(Param data, Param nonFatalError, Param errorString);
    static void Vireo_Matchmake_Callback(Param data, Param nonFatalError, Param errorString);
    static void Vireo_Cancel_Matchmaking_Callback(Param data, Param nonFatalError, Param errorString);
    static void Vireo_Match_Ping_Callback(Param data, Param nonFatalError, Param errorString);
    static void Vireo_Event_Prematch(Param data, Param nonFatalError, Param errorString);
    static void Vireo_Event_Matched(Param data, Param nonFatalError, Param errorString);
    static void Vireo_Event_Match_End(Param data, Param nonFatalError, Param errorString);
    static void Vireo_Event_MatchmakingCancelled(Param data, Param nonFatalError, Param errorString);
    static void Vireo_Event_MatchmakingError(Param data, Param nonFatalError, Param errorString);
    static void Vireo_Event_Error(Param data, Param nonFatalError, Param errorString);
    static void Vireo_Event_Log(Param data, Param nonFatalError, Param errorString);
    static void Vireo_Event_Broadcast(Param data, Param nonFatalError, Param errorString);

    BOOST_DESCRIBE_CLASS(QSDKCallbacks, (),
                         (Initialize_Vireo_Created, Initialize_Vireo_Connected, Initialize_Vireo_Disconnect,
                          Initialize_Vireo_Authenticated, HandleVireoFatalError, Vireo_Server_Request_Callback,
                          Vireo_Matchmake_Callback, Vireo_Cancel_Matchmaking_Callback, Vireo_Match_Ping_Callback,
                          Vireo_Event_Prematch, Vireo_Event_Matched, Vireo_Event_Match_End,
                          Vireo_Event_MatchmakingCancelled, Vireo_Event_MatchmakingError, Vireo_Event_Error,
                          Vireo_Event_Log, Vireo_Event_Broadcast),
                         (), ())
};
