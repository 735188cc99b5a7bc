/*
 * Declares the static entry points through which the kit reports boots, requests, errors and
 * matchmaking to the game. Arguments arrive as Param and are converted in the methods. There are
 * no data members: the boot callbacks that decide where errors go are kept beside the
 * implementation. The reflection list at the end has to be kept in step with the declarations.
 */
#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/Param.h"
#include "client/session/NimbusError.h"
#include "engine/base/Event.h"

#include <boost/describe/class.hpp>

// What the kit calls by name.
struct QSDKCallbacks {
    // Not for the kit. Until its boot is complete, errors go to the second of these and open no dialog here.
    static void SetNimbusBootFlowCompleteCallback(Callback<> OnNimbusBootFlowComplete,
                                                  Callback<const NimbusError&> OnNimbusError);
    // Drops both boot callbacks, after which errors are handled by the dialogs and the log. It
    // runs as a reset hook and also when a boot completes.
    static void Reload();

    // Ends the boot: raises the event for it, clears both callbacks and then calls the one for
    // completion.
    static void OnNimbusBootFlowComplete(Param bootReason);
    // Passes the id on as text in an event and keeps no copy here.
    static void OnNimbusTeamIDSet(Param teamId);
    static void OnRegistryInit();
    // The only callback that hands a value back to the kit, and that value is 0 every time.
    static Param OnTeamRecoverFailed();
    // The result is only logged and changes no state.
    static void OnPostBulkCommandIntervalComplete(Param successParam);
    static void Engine_ClanStateReceivedCallback(Param clanId);
    static void OnDebugReboot();
    // Feeds both the connection failure counter and analytics. Bad responses are all reported,
    // good ones by sample.
    static void OnHTTPResponseLog(Param requestSuccess, Param responseCode, Param stats, Param headers);

    // An error after which client and backend may disagree cancels every request and blocks the command queue. The
    // player is told, and confirming reboots. Any other is only logged: the request's own answer tells its caller.
    static void HandleNimbusError(Param responseCode, Param error, Param trackerName, Param message, Param backTrace,
                                  Param responseNode);
    // Meant for the time of a boot, since the error goes straight to the boot's error callback.
    static void HandleNimbusTimeError(Param error);
    // The command name is accepted but not used. Only the error text reaches the player.
    static void HandleBulkCommandException(Param commandName, Param errorString);
    // Differs from the method above in showing the stack trace as well.
    static void OnConException(Param errorString, Param stacktrace);
    // The last argument names what the kit wants called once the dialog is confirmed. Outside dev
    // builds the method returns at once.
    static void HandleVerifyFailed(Param errorTitle, Param errorDesc, Param stackTrace, Param onCompleteCallback);

    // These go on to VireoManager.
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
    // Unlike its neighbours, it needs its last two arguments, since VireoManager receives them
    // too.
    static void Vireo_Event_Broadcast(Param data, Param nonFatalError, Param errorString);

    // Boost.Describe makes only the listed members visible to reflection, so a new callback must
    // be added here as well as declared above. SetNimbusBootFlowCompleteCallback is left out on
    // purpose, being for the game's own use. The two empty lists at the end are for protected and
    // private members.
    BOOST_DESCRIBE_CLASS(QSDKCallbacks, (),
                         (Reload, OnNimbusBootFlowComplete, OnNimbusTeamIDSet, OnRegistryInit, OnTeamRecoverFailed,
                          OnPostBulkCommandIntervalComplete, Engine_ClanStateReceivedCallback, OnDebugReboot,
                          OnHTTPResponseLog, HandleNimbusError, HandleNimbusTimeError, HandleBulkCommandException,
                          OnConException, HandleVerifyFailed, Initialize_Vireo_Created, Initialize_Vireo_Connected,
                          Initialize_Vireo_Disconnect, Initialize_Vireo_Authenticated, HandleVireoFatalError,
                          Vireo_Server_Request_Callback, Vireo_Matchmake_Callback, Vireo_Cancel_Matchmaking_Callback,
                          Vireo_Match_Ping_Callback, Vireo_Event_Prematch, Vireo_Event_Matched, Vireo_Event_Match_End,
                          Vireo_Event_MatchmakingCancelled, Vireo_Event_MatchmakingError, Vireo_Event_Error,
                          Vireo_Event_Log, Vireo_Event_Broadcast),
                         (), ())
};
