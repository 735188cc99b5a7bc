// Installation, team, command queue and server time.

#include "kit/boundary/Border.h"
#include "kit/session/Posting.h"

using namespace kit;
using namespace kit::border;

namespace {

using Outcome = Session::Outcome;

// Success is the text "0", not an empty one. A reason points into the outcome and is valid only as
// long as that is, so a callback that keeps it has to copy it.
const char* ErrorOf(const Outcome& outcome)
{
    return outcome.status == Outcome::Done ? "0" : outcome.reason.c_str();
}

// An answer that holds no string gives an empty text and not null. The pointer is bound to the
// outcome, as in ErrorOf.
const char* IdOf(const Outcome& outcome)
{
    const auto* id = std::get_if<std::string>(&outcome.answer);
    return id ? id->c_str() : "";
}

Text TeamId()
{
    return Guarded(Text(), [] { return Text(TheSession().account.TeamId()); });
}

} // namespace

void _QSDK_SetInstallationId(const char* installationId)
{
    WithSession([&](Session& session) { session.account.SetInstallationId(TextOf(installationId)); });
}

QSDKBool _QSDK_LoadInstallationId()
{
    return Guarded(false, [] {
        Account& account = TheSession().account;
        // Without its id the boot flow would go on to make a new team.
        if (account.TeamId().empty())
            account.SelectTeam(account.RememberedTeam());
        // Speaks of the installation alone: a remembered team may have been selected even when
        // this is false.
        return !account.InstallationId().empty();
    });
}

void _QSDK_CreateInstallation(QSDKInstallationCompletion complete)
{
    WithSession([&](Session& session) {
        const auto create = [&session](Game&) { return session.account.EnsureInstallationId(); };
        // The callback is captured by value, because the completion may run after this function
        // has returned.
        session.Defer("CreateInstallation", create, [complete](const Outcome& outcome) {
            if (complete)
                complete(outcome.status == Outcome::Done, IdOf(outcome));
        });
    });
}

void _QSDK_SetTeamId(const char* teamId)
{
    WithSession([&](Session& session) { session.account.SelectTeam(TextOf(teamId)); });
}

void _QSDK_AddKeychainTeamId(const char* teamId)
{
    // What is remembered here is what _QSDK_LoadInstallationId selects when no team is set, so an
    // empty id is kept out.
    if (!TextOf(teamId).empty() && teamId != kOfflineTeam)
        WithSession([&](Session& session) { session.account.RememberTeam(teamId); });
}

int64_t _QSDK_GetTeamIdStringBufferSize()
{
    // This call and the copying each read the id afresh, so the size holds only until the team
    // changes.
    return std::ssize(TeamId());
}

void _QSDK_GetTeamIdString(char* buffer, int64_t size)
{
    CopyOut(TeamId(), buffer, size);
}

void _QSDK_CreateTeam(QSDKTeamCompletion completeTeam, QSDKRequestCompletion completeRequest)
{
    WithSession([&](Session& session) {
        const auto create = [&session](Game&) { return session.account.CreateTeam(); };
        // One outcome serves both callbacks, the one for the team first. Either may be null
        // without keeping the other from being called.
        session.Defer("CreateTeam", create, [=](const Outcome& outcome) {
            if (completeTeam)
                completeTeam(outcome.status == Outcome::Done, ErrorOf(outcome), IdOf(outcome));
            if (completeRequest)
                completeRequest(outcome.status == Outcome::Done, ErrorOf(outcome));
        });
    });
}

// The extra data is meant for a server's statistics.
void _QSDK_CreateTeamExtraData(QSDKTeamCompletion completeTeam, QSDKRequestCompletion completeRequest, const char*)
{
    _QSDK_CreateTeam(completeTeam, completeRequest);
}

void _QSDK_DeleteTeam()
{
    WithSession([](Session& session) { session.account.DeleteTeam(); });
}

// Tuning is read from its files at each boot, so it has no signature, no views and no way to be out of step.
void _QSDK_ClearTuningSignature() {}

void _QSDK_ClearCachedViews() {}

void _QSDK_NimbusBulkCommandQueue_ResetTuningOutOfSync() {}

void _QSDK_ClearCachedDocs()
{
    WithSession([](Session& session) { session.account.CloseTeam(); });
}

void _QSDK_NimbusBulkCommandQueue_Initialize()
{
    // Replaces the whole posting state, both pause flags included. A pause that is meant to last
    // has to be set after this call.
    WithSession([](Session& session) { session.posting = {}; });
}

void _QSDK_NimbusBulkCommandQueue_Pause(QSDKBool isPaused)
{
    WithSession([&](Session& session) { session.posting.isPaused = isPaused; });
}

void _QSDK_NimbusBulkCommandQueue_SetNetworkPaused(QSDKBool isPaused)
{
    // A flag of its own beside isPaused: clearing one leaves the other as it was.
    WithSession([&](Session& session) { session.posting.isNetworkPaused = isPaused; });
}

// Commands run at once. Only their rewards wait, and those have no version.
QSDKBool _QSDK_NimbusBulkCommandQueue_ContainsOldVersionCommands()
{
    return false;
}

// The second text is ignored; only the reason goes on to Post. The callback may be null, which is
// how the variant without a callback uses this function.
void _QSDK_NimbusBulkCommandQueue_PostCommands(const char* reason, const char*, QSDKRequestCompletion complete)
{
    WithSession([&](Session& session) {
        Post(session, TextOf(reason), false, [complete](const Outcome& outcome) {
            if (complete)
                complete(outcome.status == Outcome::Done, ErrorOf(outcome));
        });
    });
}

void _QSDK_NimbusBulkCommandQueue_PostCommandsNoCallback(const char* reason, const char* session)
{
    // Here session is a text from the caller and not a Session.
    _QSDK_NimbusBulkCommandQueue_PostCommands(reason, session, nullptr);
}

// The clock needs no start and no server, and each save holds its time.
QSDKBool _QSDK_NimbusTimeManagerIsValid()
{
    return true;
}

QSDKBool _QSDK_NimbusTimeManagerNeedServerSync()
{
    return false;
}

void _QSDK_NimbusTimeManagerTryInit() {}

void _QSDK_NimbusTimeManagerInit() {}

void _QSDK_NimbusTimeManagerSave() {}

double _QSDK_NimbusTimeManagerGetServerTime()
{
    // This is the clock of the current game, which may differ from that of the device by the
    // offset that the next function returns.
    return Guarded(0.0, [] { return static_cast<double>(TheSession().CurrentGame().Now()); });
}

double _QSDK_NimbusTimeManagerGetServerTimeOffset()
{
    return Guarded(0.0, [] {
        Session& session = TheSession();
        // Positive when the game is ahead: a game time of 1000 and a device time of 940 give 60.
        // Device time plus this offset is the server time.
        return static_cast<double>(session.CurrentGame().Now() - session.clock.DeviceTime());
    });
}
