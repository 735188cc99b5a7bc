/*
 * Caches what is known of other teams by id and builds opponent documents from it. Updates fill
 * the shared map, and the first request for a team's document creates it and keeps it on the
 * cached team. Replacing or clearing an entry drops that link.
 */
#include "client/rules/competition/TeamInfoFunctions.h"

#include "client/rules/competition/OpponentSetup.h"
#include "client/rules/core/state/EmotesStateData.h"
#include "client/rules/core/state/MatchmakeResultData.h"
#include "client/rules/core/state/OpponentStateData.h"
#include "client/rules/core/tuning/TuningData.h"
#include "engine/core/Engine.h"

namespace GameServer {

namespace {

vtDictionary<std::string, TeamInfoFunctions::Team> s_leaderboardTeamInfo;

const StartupHook kReload{StartupHook::Reset, &TeamInfoFunctions::Reload};

} // namespace

void TeamInfoFunctions::UpdateLeaderboardTeamInfo(const std::vector<Team>& teams, bool updateExisting)
{
    // Null teams are skipped. Without `updateExisting` a known team keeps its entry, and with it
    // the document already built for it.
    for (const Team& team : teams)
        if (team && (updateExisting || !s_leaderboardTeamInfo.Contains(team->id)))
            s_leaderboardTeamInfo.Set(team->id, team);
}

void TeamInfoFunctions::UpdateLeaderboardTeamInfo(const MatchmakeResultData& result)
{
    UpdateLeaderboardTeamInfo(result.Matches, true);
}

// The team must not be null. The document is attached to the shared team object, so other holders
// of that object see it too.
void TeamInfoFunctions::UpdateLeaderboardTeamInfo(const Team& team, Opponent opGs)
{
    s_leaderboardTeamInfo.Set(team->id, team);
    team->opponentGamestate = std::move(opGs);
}

TeamInfoFunctions::Team TeamInfoFunctions::GetTeamData(std::string_view id)
{
    return s_leaderboardTeamInfo.ValueOr(id, nullptr);
}

void TeamInfoFunctions::ClearLeaderboardTeamInfo()
{
    s_leaderboardTeamInfo.Clear();
}

TeamInfoFunctions::Opponent TeamInfoFunctions::CreateGameState(const MatchmakeTeamData& team,
                                                               const GameStateApi& userApi, Opponent opGs) const
{
    // Only a new document is initialised from the tuning. A given one is filled over what it
    // already holds.
    if (!opGs) {
        opGs = std::make_shared<OpponentStateData>();
        opGs->Init(*m_tuning);
    }
    OpponentSetup::TakeSquad(*opGs, team);
    OpponentSetup::TakeIdentity(*opGs, team);
    // The defaults come first so that the team's own emotes are applied over them.
    opGs->Emotes->SetDefault();
    OpponentSetup::TakeEmotes(*opGs, team);
    OpponentSetup::FundEntryFees(*opGs, userApi);
    return opGs;
}

TeamInfoFunctions::Opponent TeamInfoFunctions::GetOrCreateGameStateFromTeamId(std::string_view id,
                                                                              const GameStateApi& userApi) const
{
    MatchmakeTeamData& team = *s_leaderboardTeamInfo.At(id);
    // The new document is stored in the shared cache although the method is const. `userApi`
    // matters only on this first call, and later callers share the same document with any changes
    // made to it.
    if (!team.opponentGamestate)
        team.opponentGamestate = CreateGameState(team, userApi, nullptr);
    return team.opponentGamestate;
}

} // namespace GameServer
