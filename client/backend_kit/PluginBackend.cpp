/*
 * Passes installation, team, command queue and server time calls on to the kit, and brings the
 * answers to its asynchronous requests back to the caller's callbacks. Keep puts a completion in
 * the line for its kind of request and gives the kit a plain function to call. That function,
 * Complete, copies the answer and posts it to the engine, where RunOldest hands it to the
 * completion that has waited longest in that session. A joined frame step fails whatever an ended
 * session left behind.
 */
#include "client/backend_kit/Native.h"
#include "client/backend_kit/Plugin.h"
#include "engine/core/Engine.h"

#include <algorithm>
#include <deque>

namespace QSDK {

namespace {

// The kit takes bare function pointers, which cannot say whose request has ended. So completions wait in one line for
// each kind of request, and a session answers each kind in the order of asking.
template<class... Texts>
class Line {
public:
    using Completion = Callback<bool, const Texts&...>;

    // The session number is stored with the completion, so that an answer from a later session
    // cannot take it.
    void Add(Completion completion) { m_waiting.push_back({Native::Session(), std::move(completion)}); }

    void RunOldest(int session, bool isSuccess, const Texts&... texts)
    {
        // With entries of sessions 1, 1 and 2 waiting, an answer from session 2 passes over the
        // first two and takes the third. If nothing of that session waits, the answer is dropped.
        const auto oldest = std::ranges::find(m_waiting, session, &Entry::session);
        if (oldest == m_waiting.end())
            return;
        // Moved out and erased before it runs, because a completion may start another request, and
        // adding to the deque would invalidate the iterator.
        const Completion completion = std::move(oldest->completion);
        m_waiting.erase(oldest);
        completion(isSuccess, texts...);
    }

    // The kit forgets its requests with their session.
    void FailThoseOfEndedSessions()
    {
        // Entries are added as sessions follow one another, so the ended ones sit at the front and
        // the loop can stop at the first current one. RunOldest takes the session by value, as its
        // entry is gone before the completion runs.
        while (!m_waiting.empty() && m_waiting.front().session != Native::Session())
            RunOldest(m_waiting.front().session, false, Texts()...);
    }

private:
    struct Entry {
        int session;
        Completion completion;
    };

    std::deque<Entry> m_waiting;
};

struct WaitingCompletions {
    // Posted work comes ahead of the arrivals, so an answer that a session gave before its end still counts.
    WaitingCompletions()
    {
        // The step captures this, so the lines have to stay in place for as long as the step can
        // run.
        Engine::Current().Join(FrameStep::Arrivals, [this] {
            installations.FailThoseOfEndedSessions();
            teams.FailThoseOfEndedSessions();
            teamRequests.FailThoseOfEndedSessions();
            posts.FailThoseOfEndedSessions();
        });
    }

    Line<std::string> installations;
    // Creating a team adds one entry here and one to teamRequests, because the kit answers through
    // two functions.
    Line<std::string, std::string> teams;
    Line<std::string> teamRequests;
    Line<std::string> posts;
};

// The kit may call this on any thread.
template<auto line, class... Texts>
void Complete(QSDKBool isSuccess, Texts... texts) noexcept
{
    // The session is read here and not in the posted work, since a new one may have begun by then.
    // The texts are copied because the work can outlast the kit's pointers; a null text becomes an
    // empty one.
    Engine::Post([session = Native::Session(), isSuccess, ... copies = std::string(texts ? texts : "")] {
        (Service<WaitingCompletions>().*line).RunOldest(session, isSuccess, copies...);
    });
}

// Answers the function that the kit is to call.
template<auto line, class... Texts>
auto Keep(Callback<bool, Texts...> completion)
{
    // Throws before anything is stored, so a refused request leaves no completion that would shift
    // later answers.
    Native::RequireSession();
    (Service<WaitingCompletions>().*line).Add(std::move(completion));
    // Each text type becomes the type of its c_str(), so a callback of (bool, const std::string&)
    // gives a function of (QSDKBool, const char*). The line is a template argument, as a bare
    // function pointer can carry no state.
    return &Complete<line, decltype(std::declval<Texts>().c_str())...>;
}

} // namespace

std::string Plugin::GetVersion()
{
    Native::RequireSession();
    return Native::ReadText(_QSDK_GetVersionStringBufferSize, _QSDK_GetVersionString);
}

void Plugin::PresentToast(const std::string& message)
{
    Native::Call(_QSDK_PresentToast, message.c_str());
}

void Plugin::SetInstallationId(const std::string& installId)
{
    Native::Call(_QSDK_SetInstallationId, installId.c_str());
}

bool Plugin::LoadInstallationId()
{
    // The kit's result is the answer, so no completion waits here, unlike in CreateInstallation.
    return Native::Call(_QSDK_LoadInstallationId);
}

void Plugin::CreateInstallation(CreateInstallationCallbackType onInstallation)
{
    // Keep checks the session while the argument is built, so without one this throws before the
    // kit is entered.
    _QSDK_CreateInstallation(Keep<&WaitingCompletions::installations>(onInstallation));
}

std::string Plugin::GetTeamId()
{
    Native::RequireSession();
    return Native::ReadText(_QSDK_GetTeamIdStringBufferSize, _QSDK_GetTeamIdString);
}

void Plugin::SetTeamId(const std::string& teamId)
{
    Native::Call(_QSDK_SetTeamId, teamId.c_str());
}

void Plugin::AddKeychainTeamId(const std::string& teamId)
{
    Native::Call(_QSDK_AddKeychainTeamId, teamId.c_str());
}

void Plugin::CreateTeam(CreateNewTeamCompleteCallbackType onTeam, BlockingRequestCompleteCallbackType onRequest)
{
    // The language leaves open which Keep runs first. It makes no difference, as they add to
    // different lines.
    _QSDK_CreateTeam(Keep<&WaitingCompletions::teams>(onTeam), Keep<&WaitingCompletions::teamRequests>(onRequest));
}

void Plugin::CreateTeamExtraData(CreateNewTeamCompleteCallbackType onTeam,
                                 BlockingRequestCompleteCallbackType onRequest, const std::string& extraData)
{
    _QSDK_CreateTeamExtraData(Keep<&WaitingCompletions::teams>(onTeam),
                              Keep<&WaitingCompletions::teamRequests>(onRequest), extraData.c_str());
}

void Plugin::DeleteTeam()
{
    Native::Call(_QSDK_DeleteTeam);
}

void Plugin::ClearTuningSignature()
{
    Native::Call(_QSDK_ClearTuningSignature);
}

void Plugin::ClearCachedDocs()
{
    Native::Call(_QSDK_ClearCachedDocs);
}

void Plugin::ClearCachedViews()
{
    Native::Call(_QSDK_ClearCachedViews);
}

void Plugin::NimbusBulkCommandQueue_Initialize()
{
    Native::Call(_QSDK_NimbusBulkCommandQueue_Initialize);
}

void Plugin::NimbusBulkCommandQueue_Pause(bool isPaused)
{
    Native::Call(_QSDK_NimbusBulkCommandQueue_Pause, isPaused);
}

void Plugin::NimbusBulkCommandQueue_SetNetworkPaused(bool isPaused)
{
    Native::Call(_QSDK_NimbusBulkCommandQueue_SetNetworkPaused, isPaused);
}

bool Plugin::NimbusBulkCommandQueue_ContainsOldVersionCommands()
{
    return Native::Call(_QSDK_NimbusBulkCommandQueue_ContainsOldVersionCommands);
}

void Plugin::NimbusBulkCommandQueue_ResetTuningOutOfSync()
{
    Native::Call(_QSDK_NimbusBulkCommandQueue_ResetTuningOutOfSync);
}

void Plugin::NimbusBulkCommandQueue_PostCommands(const std::string& reason, const std::string& session,
                                                 BlockingRequestCompleteCallbackType onPosted)
{
    // Without a callback the request goes to another entry point and adds nothing to the posts
    // line, which keeps entries and answers matched one to one.
    if (!onPosted)
        return Native::Call(_QSDK_NimbusBulkCommandQueue_PostCommandsNoCallback, reason.c_str(), session.c_str());
    _QSDK_NimbusBulkCommandQueue_PostCommands(reason.c_str(), session.c_str(),
                                              Keep<&WaitingCompletions::posts>(onPosted));
}

bool Plugin::NimbusTimeManagerIsValid()
{
    return Native::Call(_QSDK_NimbusTimeManagerIsValid);
}

bool Plugin::NimbusTimeManagerNeedServerSync()
{
    return Native::Call(_QSDK_NimbusTimeManagerNeedServerSync);
}

void Plugin::NimbusTimeManagerTryInit()
{
    Native::Call(_QSDK_NimbusTimeManagerTryInit);
}

void Plugin::NimbusTimeManagerInit()
{
    Native::Call(_QSDK_NimbusTimeManagerInit);
}

void Plugin::NimbusTimeManagerSave()
{
    Native::Call(_QSDK_NimbusTimeManagerSave);
}

double Plugin::NimbusTimeManagerGetServerTime()
{
    return Native::Call(_QSDK_NimbusTimeManagerGetServerTime);
}

double Plugin::NimbusTimeManagerGetServerTimeOffset()
{
    return Native::Call(_QSDK_NimbusTimeManagerGetServerTimeOffset);
}

} // namespace QSDK
