// The functions by which the client reaches the match service.

#include "kit/session/Session.h"

namespace kit {
namespace {

void InitializeService(Session& session, Text /*hostId*/, Text host, int64_t port, bool isSecure)
{
    session.live.Initialize(host, port, isSecure);
}

void PingMatch(Session& session, Text matchId)
{
    session.live.Request("Ping", {{"MatchID", matchId}});
}

const Functions kFunctions{
    {"Initialize_Vireo", InitializeService},
    {"ConnectTo_Vireo", [](Session& session) { session.live.Connect(session.account.TeamId()); }},
    {"DisconnectTo_Vireo", [](Session& session) { session.live.Disconnect("Closed by the game"); }},
    {"Vireo_Connection_State", [](Session& session) { return session.live.GetState(); }},
    {"Vireo_Server_Request", [](Session& session) { session.live.Request("Server"); }},
    {"Vireo_Cancel_Matchmaking_Request", [](Session& session) { session.live.Request("Cancel"); }},
    {"Vireo_Match_Ping", PingMatch},
};

} // namespace
} // namespace kit
