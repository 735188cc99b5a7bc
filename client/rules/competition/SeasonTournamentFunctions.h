#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/SeasonTournamentStateData.h"
#include "client/rules/competition/SimState.h"
#include "client/rules/core/TuningFacade.h"
#include "client/rules/economy/GrantedRewards.h"

namespace GameServer {

class SeasonTournamentFunctions : public TuningFacade<SeasonTournamentFunctions> {
public:
    // The leaderboards of the rounds, each known by its id.
    class SeasonTournament {
    public:
        struct FinalizationResult {
            std::string tournamentId;
            std::string tournamentTuningKey;
            DateTime tournamentStart;
            DateTime tournamentEnd;
            // The kit does not know it. Null for a round that the client did not simulate.
            std::shared_ptr<SimUtil::SimState> finalLeaderboard;
            int finalRank = 0;
            // For the caller to fill with what the next post brings.
            std::optional<GrantedRewards> rewards;
            int leagueChange = 0;
            std::string eventKey;
            std::string eventDifficulty;

            // None for a node without keys. Throws an InvalidCommandException when there is no node.
            static std::optional<FinalizationResult> FromJSONNode(const QSDK::JSONNode&);
        };

        std::optional<SeasonTournamentEntry> GetTournamentEntry(const std::string& tournamentId) const;
        // Null when the kit holds no entry for it.
        std::shared_ptr<SimUtil::SimState> ComputeTournamentStandings(DateTime time, const std::string& tournamentId,
                                                                      bool addUserScore) const;
    };

    using TuningFacade::TuningFacade;

    static void ClearTeams();

    SeasonTournament Season() const { return {}; }
    std::vector<SeasonTournamentStateData::RoundState> GetRounds() const;
    bool ShouldFinalizeRound(DateTime now, int round) const;
};

} // namespace GameServer
