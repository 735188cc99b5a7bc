// The functions by which the client reaches the match service.

#include "kit/session/Session.h"

namespace kit {
namespace {

void InitializeService(Session& session, Text /*hostId*/, Text host, int64_t port, bool isSecure)
{
    session.live.Initialize(host, port, isSecure);
}

// Friends may meet as often as they like, so the flag that allows a recent opponent is not read.
void RequestMatch(Session& session, Text matchType, int64_t world, Text playerData)
{
    session.live.Request("Matchmake", {{"MatchType", matchType}, {"World", world}, {"PlayerData", playerData}});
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
    {"Vireo_Matchmake_Request", RequestMatch},
    {"Vireo_Cancel_Matchmaking_Request", [](Session& session) { session.live.Request("Cancel"); }},
    {"Vireo_Match_Ping", PingMatch},
};

} // namespace
} // namespace kit
