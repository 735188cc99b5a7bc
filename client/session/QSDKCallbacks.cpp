/*
 * Takes the calls the kit makes by name and turns them into game events, log lines, error dialogs,
 * analytics or calls on VireoManager. Two callbacks at file level are the shared state: whoever
 * starts a boot sets them, and the end of the boot clears them. While the error callback is set,
 * HandleNimbusError hands it the failure. Once it is empty, failures that need a reboot open a
 * dialog here and the rest are only logged. Errors raise the connection failure counter, and good
 * HTTP responses reset it.
 */
#include "client/session/QSDKCallbacks.h"

#include "client/backend_kit/NimbusRequest.h"
#include "client/common/BuildConfig.h"
#include "client/pvp/matchmaking/VireoManager.h"
#include "client/rules/core/ParamExtensions.h"
#include "client/rules/core/Registry.h"
#include "client/services/Analytics.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/startup/BootFlow.h"
#include "client/ui/framework/ErrorPopupScreen.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/core/Random.h"
#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"

#include <algorithm>

using namespace GameServer;

namespace {

// Compared with trackerName exactly, case included, so a new entry must be spelled just as the
// tracker reports it.
constexpr std::string_view kShouldRebootAPIs[] = {"bulkcommand",        "registeriap",   "setactiveinstall",
                                                  "createinstallation", "createnewteam", "recoverteam"};
// Kept as text because NimbusError carries its code as text. The "unknown" that stands in for an
// invalid code matches none of these.
constexpr std::string_view kShouldRebootCodes[] = {"500", "340", "342"};
// With random values spread evenly from 0 to 1, about one good response in twenty is reported.
constexpr float kReportedShareOfGoodResponses = 0.05f;

// Set as a pair and cleared as a pair. Whether the error callback is empty also decides how
// HandleNimbusError treats a failure.
Callback<> s_onNimbusBootFlowComplete;
Callback<const NimbusError&> s_onNimbusError;

const StartupHook kReload{StartupHook::Reset, &QSDKCallbacks::Reload};

// One match of the three is enough. Code "500" counts for every tracker, and "recoverteam" counts
// with every code, while an unlisted tracker with code "404" counts only when the error is
// "Maintenance".
bool NeedsReboot(const NimbusError& error)
{
    return error.error == "Maintenance" || std::ranges::count(kShouldRebootAPIs, error.trackerName) > 0 ||
           std::ranges::count(kShouldRebootCodes, error.responseCode) > 0;
}

// Only these two error texts count as a lost connection. OnHTTPResponseLog resets the same
// counter.
void CountConnectionFailure(const NimbusError& error)
{
    const Ref<NetworkConnectionManager> network = NetworkConnectionManager::Instance();
    if (network && (error.error == "BadConnection" || error.error == "Error900"))
        network->IncrementConnectionFailureCounter();
}

// Maintenance gets the dialog alone. Every other error also gets a popup with the details, under
// the title of the dialog.
void ShowBackendError(const NimbusError& error, const JSONNode& response)
{
    const auto [dialog, errorMessage] = BootFlow::SetErrorDialogParams(error);
    dialog.Show();
    if (error.error == "Maintenance")
        return;
    // The backend's own text goes first: extra "A" and message "B" show as "A", then "B" on the
    // next line. With no extra text the message stands alone, without a blank line above it.
    const std::string extra = response["extraDataString"].GetString();
    ErrorPopupScreen::Show(dialog.title, extra.empty() ? errorMessage : extra + "\n" + errorMessage);
}

// Before the boot is complete the dialog is built from the reason. Afterwards it shows a general
// translated text without the reason, which is why the callers here also pass the reason to
// ErrorPopupScreen.
void ShowGeneralError(const std::string& reason)
{
    if (!BootFlow::BootComplete)
        return BootFlow::CannotStartDialog(reason).Show();
    const ErrorDialog dialog{Translations::Text("NIMBUS_ERROR_TITLE_ERROR"),
                             Translations::Text("NIMBUS_ERROR_MESSAGE_ERROR"), &BootFlow::StartReboot,
                             Translations::Text("GENERIC_POPUP_CONFIRM_BUTTON")};
    dialog.Show();
}

void ReportResponse(int64_t success, int64_t code, const Param& statsParam, const Param& headersParam)
{
    vtDictionary<std::string, int64_t> stats;
    vtDictionary<std::string, std::string> headers;
    ParamExtensions::AsDictionary(statsParam, stats);
    ParamExtensions::AsDictionary(headersParam, headers);

    vtDictionary<std::string, std::string> prefixed;
    // The prefix keeps header names apart as a group, and dashes become underscores:
    // "Content-Type" is logged as "header_Content_Type".
    for (const auto& [key, value] : headers)
        prefixed.Set("header_" + Replace(key, "-", "_"), value);
    Analytics::HTTPResponseLog(success, code, stats, prefixed);
}

} // namespace

REGISTER_CLASS(QSDKCallbacks);

// Replaces both callbacks, so a caller that wants to change one has to pass the other again.
// Passing two empty ones sends later errors back to the dialogs.
void QSDKCallbacks::SetNimbusBootFlowCompleteCallback(Callback<> OnNimbusBootFlowComplete,
                                                      Callback<const NimbusError&> OnNimbusError)
{
    s_onNimbusBootFlowComplete = std::move(OnNimbusBootFlowComplete);
    s_onNimbusError = std::move(OnNimbusError);
}

void QSDKCallbacks::Reload()
{
    SetNimbusBootFlowCompleteCallback({}, {});
}

// The event that makes QSDKLocalCache set up its caches anew is raised ahead of the boot's own
// listener. The reason for the boot is only logged.
void QSDKCallbacks::OnNimbusBootFlowComplete(Param bootReason)
{
    Log::Info("OnNimbusBootFlowComplete " + bootReason.GetString());
    // The boot waits for its action, whatever becomes of a listener.
    Guard([] { EventManager::Raise(GameEvents::NimbusBootFlowCompleteEvent()); });
    // Taken first, because it may start the next boot.
    const Callback<> onComplete = s_onNimbusBootFlowComplete;
    // Must come before the call below. If that call starts another boot and sets new callbacks,
    // clearing afterwards would wipe them.
    Reload();
    onComplete();
}

void QSDKCallbacks::OnNimbusTeamIDSet(Param teamId)
{
    EventManager::Raise(GameEvents::NimbusTeamIdSetEvent(teamId.GetString()));
}

void QSDKCallbacks::OnRegistryInit()
{
    Registry::AttemptToInitialize();
}

Param QSDKCallbacks::OnTeamRecoverFailed()
{
    return 0;
}

void QSDKCallbacks::OnPostBulkCommandIntervalComplete(Param successParam)
{
    Log::Info(Format("OnPostBulkCommandIntervalComplete {0}", QSDK::NimbusRequest::ToString(successParam)));
}

void QSDKCallbacks::Engine_ClanStateReceivedCallback(Param clanId)
{
    Log::Info("Engine_ClanUpdateCallback: " + clanId.GetString());
}

void QSDKCallbacks::OnDebugReboot()
{
    BootFlow::RefreshingAttempt();
}

// A response is good only with success 1 and code exactly 200. A 204 therefore neither resets the
// failure counter nor falls under the sampling: it is always reported.
void QSDKCallbacks::OnHTTPResponseLog(Param requestSuccess, Param responseCode, Param stats, Param headers)
{
    const bool isGood = requestSuccess.GetLong() == 1 && responseCode.GetLong() == 200;
    if (const Ref<NetworkConnectionManager> network = NetworkConnectionManager::Instance(); network && isGood)
        network->ResetConnectionFailureCounter();
    // The random value is drawn only for good responses, since a bad one already satisfies the
    // first half.
    if (!isGood || Random().Value() <= kReportedShareOfGoodResponses)
        ReportResponse(requestSuccess.GetLong(), responseCode.GetLong(), stats, headers);
}

// Logs and counts the failure first, then decides whether it stops the session. The response node
// is read only for the dialog, so a boot listener gets the NimbusError alone.
void QSDKCallbacks::HandleNimbusError(Param responseCode, Param error, Param trackerName, Param message,
                                      Param backTrace, Param responseNode)
{
    const NimbusError failure{responseCode.IsValid() ? QSDK::NimbusRequest::ToString(responseCode) : "unknown",
                              error.GetString(), trackerName.GetString(), message.GetString(), backTrace.GetString()};
    Log::Error(Format("error={0}\nbt={1}\ncode={2}\ntracker={3}\nmessage={4}", failure.error, failure.backTrace,
                      failure.responseCode, failure.trackerName, failure.message));
    // Ahead of the early return, so that a connection failure which is merely logged still counts.
    CountConnectionFailure(failure);
    // A boot listener hears of every error, also one that needs no reboot. Code "404" from an
    // unlisted tracker stops all requests during a boot, but ends here as a log line after it.
    if (!s_onNimbusError && !NeedsReboot(failure))
        return Log::Error(Format("[{0}][{1}]{2}", failure.trackerName, failure.responseCode, failure.error));

    // Ahead of the telling, which may fail, or may start the boot that frees the queue again.
    Plugin::CallQSDKFunction("Nimbus_CancelAllServerRequests");
    Plugin::CallQSDKFunction("NimbusBulkCommand_BlockQueue", true);
    if (s_onNimbusError)
        s_onNimbusError(failure);
    else
        ShowBackendError(failure, responseNode.GetJSONNode());
}

// Does not go through HandleNimbusError, so nothing is counted, cancelled or blocked. The listener
// finds only the error text filled in.
void QSDKCallbacks::HandleNimbusTimeError(Param error)
{
    Log::Error("error=" + error.GetString());
    s_onNimbusError({.error = error.GetString()});
}

void QSDKCallbacks::HandleBulkCommandException(Param /*commandName*/, Param errorString)
{
    ShowGeneralError(errorString.GetString());
    ErrorPopupScreen::Show(Translations::Text("NIMBUS_ERROR_TITLE_ERROR"), errorString.GetString());
}

// The error text serves as the title of the popup, and the stack trace as its body.
void QSDKCallbacks::OnConException(Param errorString, Param stacktrace)
{
    ShowGeneralError(errorString.GetString());
    ErrorPopupScreen::Show(errorString.GetString(), stacktrace.GetString());
}

// Shows something in dev builds only. The kit's callback is tied to the dialog's button and not
// called from here directly.
void QSDKCallbacks::HandleVerifyFailed(Param errorTitle, Param errorDesc, Param stackTrace, Param onCompleteCallback)
{
    if (!BuildConfig::IsDevBuild())
        return;
    // The callback is captured by value, because the button may be pressed after this method has
    // returned.
    const ErrorDialog dialog{errorTitle.GetString(), errorDesc.GetString(),
                             [onCompleteCallback] { Plugin::CallQSDKFunction(onCompleteCallback); },
                             Translations::Text("GENERIC_POPUP_CONFIRM_BUTTON")};
    dialog.ShowPopup();
    ErrorPopupScreen::Show(dialog.title, Format("{0}\n{1}\n{2}", dialog.title, dialog.message, stackTrace.GetString()));
}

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

// The kit passes three arguments, of which only the data goes on. The same holds for the handlers
// below, up to Vireo_Event_Broadcast, which passes on all three.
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
