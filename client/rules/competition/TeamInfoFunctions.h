#pragma once

#include "client/Prelude.h"
#include "client/rules/core/TuningFacade.h"

#include <string_view>
#include <vector>

namespace GameServer {

class GameStateApi;
struct MatchmakeResultData;
struct MatchmakeTeamData;
struct OpponentStateData;

// What matchmaking and the leaderboards have told of other teams. All facades share one cache.
class TeamInfoFunctions : public TuningFacade<TeamInfoFunctions> {
public:
    using Team = std::shared_ptr<MatchmakeTeamData>;
    using Opponent = std::shared_ptr<OpponentStateData>;

    using TuningFacade::TuningFacade;

    static void UpdateLeaderboardTeamInfo(const std::vector<Team>& teams, bool updateExisting);
    static void UpdateLeaderboardTeamInfo(const MatchmakeResultData&);
    // From here on the team's profile shows that document, so it must not be used for another opponent.
    static void UpdateLeaderboardTeamInfo(const Team&, Opponent opGs);
    // Null for an unknown team.
    static Team GetTeamData(std::string_view id);
    static void ClearLeaderboardTeamInfo();
    static void Reload() { ClearLeaderboardTeamInfo(); }

    // Fills `opGs`, or without one a new document.
    Opponent CreateGameState(const MatchmakeTeamData&, const GameStateApi& userApi, Opponent opGs) const;
    // The same document until the team's entry is replaced. An unknown team raises a vtKeyNotFoundException.
    Opponent GetOrCreateGameStateFromTeamId(std::string_view id, const GameStateApi& userApi) const;
};

} // namespace GameServer
