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

// The local hub asks of a token only that it has not expired.
json::object ChatAuth(const Game& game)
{
    const Node rules = game.Tuning("kitrules");
    if (!rules["Status"]["ChatEnabled"].Bool())
        return {{"Enabled", false}, {"Token", ""}, {"Expires", 0}};
    const int64_t expires = game.RealNow() + rules["Chat"]["TokenLifetime"].Int();
    return {{"Enabled", true}, {"Token", "chat:" + std::to_string(expires)}, {"Expires", expires}};
}

// A proof of a local login is the account's id, a colon and whatever makes it unique.
bool Proves(Text proof, const Node& accountId)
{
    const std::string id = accountId.Text("");
    return !id.empty() && proof.starts_with(id + ":");
}

json::object GetLinkedTeams(Session& session, Text gameServiceProof, Text socialProof)
{
    json::array linked;
    for (const Node& team : session.account.SavedTeams()) {
        const Node data = team["GameData"];
        const bool isLinked = Proves(gameServiceProof, team["KitData"]["Links"]["GameService"]) ||
                              Proves(socialProof, data["Social"]["social_ids"]["facebook"]);
        // A team that is still being set up has nothing to recover.
        if (!isLinked || !team["KitData"]["Settings"]["Privacy"].Bool(false))
            continue;
        linked.push_back({{"id", team["_id"]},
                          {"lastUsed", team["KitData"]["SavedAt"].Number(0)},
                          {"created", team["Created"].Number(0)},
                          {"code", team["PrivateCode"]},
                          {"vip", ""},
                          {"level", data["Cards"]["CardUpgradeProgress"]["XP"]["Level"].Int(0)},
                          {"name", data["User"]["Id"].Text("")}});
    }
    return {{"LinkedTeams", linked}};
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

// The client deletes the team itself, once it has told the player.
void DeleteUser(Session& session, Text teamId)
{
    if (teamId != session.account.TeamId())
        throw Error("Only the open team can be deleted");
    session.account.OrderDeletion();
}

void NeedsServer()
{
    throw Error("Only a server can answer this");
}

const Requests kRequests{
    {"GetStatus", GetStatus},
    {"SetActiveInstall", [] {}},
    {"GetLinkedTeams", GetLinkedTeams},
    {"RecoverTeamByPrivateCode", RecoverTeam},
    {"DeleteUser", DeleteUser},
    {"ChatAuth", ChatAuth},
    {"RetrieveGameStateDocFromServer", NeedsServer},
    {"GenericNimbusRequest", NeedsServer},
    {"FetchLeaderboard", NeedsServer},
    {"Debug_PopulateMatchmaker", NeedsServer},
    {"Debug_PopulateWeeklyTournament", NeedsServer},
};

const Functions kFunctions{
    {"OnRecoverTeamByPrivateCode", SwitchToRecoveredTeam},
    {"GetChatTokenTuning", [](const Game& game) { return game.Tuning("kitrules")["Chat"]; }},
    // There is nobody to show a login token to, and it is kept nowhere. No Game Center account exists here.
    {"CommandConnectGoogleGameServices",
     [](Game& game, Text /*token*/, Text playerId) { game.Kit("Links")["GameService"].Set(playerId); }},
    {"CommandConnectGameCenter", [] {}},
};

} // namespace
} // namespace kit
