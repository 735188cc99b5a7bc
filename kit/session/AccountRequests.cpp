#include "kit/session/Session.h"

namespace kit {
namespace {

json::object GetStatus(const Game& game)
{
    const Node status = game.Tuning("kitrules")["Status"];
    return {{"ServerTime", game.RealNow()},
            {"ChatEnabled", status["ChatEnabled"].Bool()},
            {"ClansEnabled", status["ClansEnabled"].Bool()}};
}

json::object RecoverTeam(Session& session, Text privateCode)
{
    return {{"TeamID", session.account.FindTeamByCode(privateCode)}};
}

void SwitchToRecoveredTeam(Session& session, Text id)
{
    if (!session.account.HasTeam(id))
        throw Error("There is no team " + Quoted(id));
    session.account.RememberTeam(id);
}

// The client deletes the team itself, once it has this answer.
void AllowDeletion(const Game& game, Text teamId)
{
    if (teamId != game.TeamId())
        throw Error("Only the open team can be deleted");
}

void NeedsServer()
{
    throw Error("Only a server can answer this");
}

const Requests kRequests{
    {"GetStatus", GetStatus},
    {"SetActiveInstall", [] {}},
    {"GetLinkedTeams",
     [] {
         return json::object{{"LinkedTeams", json::array()}};
     }},
    {"RecoverTeamByPrivateCode", RecoverTeam},
    {"DeleteUser", AllowDeletion},
    {"ChatAuth",
     [] {
         return json::object{{"Enabled", false}, {"Token", ""}, {"Expires", 0}};
     }},
    {"RetrieveGameStateDocFromServer", NeedsServer},
    {"GenericNimbusRequest", NeedsServer},
    {"FetchLeaderboard", NeedsServer},
    {"Debug_PopulateMatchmaker", NeedsServer},
    {"Debug_PopulateWeeklyTournament", NeedsServer},
};

const Functions kFunctions{
    {"OnRecoverTeamByPrivateCode", SwitchToRecoveredTeam},
    {"GetChatTokenTuning", [](const Game& game) { return game.Tuning("kitrules")["Chat"]; }},
    // There is nobody to show a login token to, and it is kept nowhere.
    {"CommandConnectGoogleGameServices", [] {}},
    {"CommandConnectGameCenter", [] {}},
};

} // namespace
} // namespace kit
