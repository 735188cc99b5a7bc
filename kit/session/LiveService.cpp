// The service for matches between two players, as it looks without a network: it never connects, and each request to
// it fails on the next frame, so that the client goes on to a bot.

#include "kit/session/Session.h"

namespace kit {
namespace {

constexpr int64_t kNotInitialized = 0;

constexpr struct {
    Text request;
    Text callback;
} kCallbacks[] = {
    {"Vireo_Server_Request", "Vireo_Server_Request_Callback"},
    {"Vireo_Matchmake_Request", "Vireo_Matchmake_Callback"},
    {"Vireo_Cancel_Matchmaking_Request", "Vireo_Cancel_Matchmaking_Callback"},
    {"Vireo_Match_Ping", "Vireo_Match_Ping_Callback"},
};

void FailLater(Session& session, RuleName rule)
{
    const Text callback = std::ranges::find(kCallbacks, rule.name, [](auto& row) { return row.request; })->callback;
    session.Defer(rule.name, nullptr, [&session, callback](const Session::Outcome&) {
        const Value isNonFatal = ToValue(true);
        session.client.Call(callback, {JsonAnswer({{"Success", false}}), isNonFatal, ToValue("Offline")});
    });
}

const Functions kFunctions{
    {"Initialize_Vireo", [] {}},        {"ConnectTo_Vireo", [] {}},
    {"DisconnectTo_Vireo", [] {}},      {"Vireo_Connection_State", [] { return kNotInitialized; }},
    {kCallbacks[0].request, FailLater}, {kCallbacks[1].request, FailLater},
    {kCallbacks[2].request, FailLater}, {kCallbacks[3].request, FailLater},
};

} // namespace
} // namespace kit
