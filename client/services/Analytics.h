#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/OpsTuningType.h"
#include "client/rules/core/commands/MatchResults.h"

#include <string>

class PreMatchData;

// Reports what the player does. So far it has only the operations that the session calls.
class Analytics {
public:
    using Rewards = std::optional<GameServer::GrantedRewards>;

    static std::string GetUserId();
    static std::string GetDeviceId();

    static void HTTPResponseLog(int64_t request_success, int64_t response_code,
                                const vtDictionary<std::string, int64_t>& stats,
                                const vtDictionary<std::string, std::string>& headers);

    static void consumeBat(const std::string& batId, int newBalance, int consumeAmount);
    static void startGameModeMatch(const PreMatchData&);
    static void endMatch(const GameServer::MatchResults&);
    static void matchRewards(const Rewards&);
    static void progressSeasonTournament(GameServer::OpsTuningType eventType, const std::string& eventKey,
                                         const std::string& leaderboardId,
                                         const GameServer::MatchResults::TournamentData&, int maxMatches);
    static void endEliminationTournamentMatch(const std::string& eliminationTournamentId,
                                              const std::string& selectedDifficulty, int matchIndex, bool isSuccess,
                                              const Rewards&);
    static void claimPendingReward(const std::string& pendingRewardId, const Rewards&);
};
