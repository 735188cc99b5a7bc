#include "kit/session/Posting.h"

#include "kit/session/Files.h"
#include "kit/shared/PostQueue.h"

#include <algorithm>

namespace kit {
namespace {

// The client posts for these reasons only to have its commands stored, and drops the answer.
constexpr Text kUnreadReasons[] = {"AppDidLoseFocus", "IAPManager", "SaveTeamDoc", "RecoverTeam",
                                   "GetSupportItems", "Debug",      "DebugPostNow"};

void FailIfOrdered(Session::Posting& posting)
{
    const std::string kind = std::exchange(posting.nextError, "");
    if (kind == "Client")
        throw Error("A cheat ordered an error of the client");
    if (!kind.empty())
        throw BackendError("A cheat ordered a " + kind);
}

void PostBulkCommands(Session& session, int64_t request, std::optional<Text> reason)
{
    const bool isAnswerRead = std::ranges::count(kUnreadReasons, reason) == 0;
    Post(session, reason.value_or(""), isAnswerRead, session.AnswerTo(request, "success"));
}

const Functions kFunctions{
    {"PostBulkCommands", PostBulkCommands},
    {"NimbusBulkCommand_BlockQueue", [](Session& session, bool isBlocked) { session.posting.isBlocked = isBlocked; }},
    {"Nimbus_CancelAllServerRequests", [](Session& session) { session.CancelRequests(); }},
    {"DebugCommandError", [](Session& session, Text kind) { session.posting.nextError = kind; }},
};

} // namespace

void Post(Session& session, Text reason, bool isAnswerRead, Session::Completion complete)
{
    const Session::Posting& posting = session.posting;
    if (posting.isBlocked)
        return session.Defer("PostBulkCommands", nullptr, std::move(complete));

    const bool delivers = isAnswerRead && !posting.isPaused && !posting.isNetworkPaused;
    // What is queued between now and the answer belongs to the next post.
    const int64_t last = LastQueued(session.CurrentGame());
    const auto work = [&session, delivers, last, reason = std::string(reason)](Game& game) {
        FailIfOrdered(session.posting);
        return JsonAnswer(delivers ? DeliverQueue(game, reason, last) : json::object());
    };
    session.Defer("PostBulkCommands", work, std::move(complete));
}

} // namespace kit
