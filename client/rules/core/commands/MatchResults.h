#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/BatTournament.h"
#include "client/rules/competition/MatchRecord.h"
#include "client/rules/economy/GrantedRewards.h"

namespace GameServer {

// What a finished match brought. It stands outside of CommandApi::EndMatch so that others can declare it ahead.
struct MatchResults {
    struct OpponentData {
        GrantedRewards rewards;
        int64_t medals = 0;
    };

    struct CrateReward {
        std::string crateKey;
        int crateSlot = 0;
    };

    // The standing after the match, and what the match added to it.
    struct TournamentData {
        std::string tournamentId;
        double tournamentScore = 0;
        double tournamentScoreChange = 0;
        MatchRecord tournamentRecord;
        MatchRecord tournamentRecordChange;
    };

    struct BatTournamentData {
        std::string batId;
        // A factor on the match's coins.
        float batRewardBonus = 0;
        int64_t bonusCoins = 0;
        BatTournament::RewardGroup rewardGroup{};
    };

    OpponentData opponent;
    GrantedRewards rewards;
    int matchDivisionIndex = 0;
    std::optional<CrateReward> matchWinCrateReward;
    // Each is to be had for a video.
    std::optional<CurrencyDict> bonusRewardOffer;
    std::optional<CurrencyDict> regainTrophyOffer;
    // The special offer to present after the results, if any.
    std::string popularGearOffer;
    std::string matchUID;
    std::string matchType;
    // By boost, for analytics.
    vtDictionary<std::string, vtDictionary<std::string, int>> boostsWinRate;
    std::optional<TournamentData> tournamentData;
    // In the event that the match counted for.
    std::optional<TournamentData> opTournamentData;
    std::optional<BatTournamentData> batTournamentData;
    // For what the match has completed in the race. Not among the rewards, which a video multiplies.
    int64_t challengeCoins = 0;
    int64_t medals = 0;
    int teamLevelChange = 0;
    std::string PendingRewardId;
    int xpGained = 0;
    int opXpGained = 0;
};

BOOST_DESCRIBE_STRUCT(MatchResults::OpponentData, (), (rewards, medals))
BOOST_DESCRIBE_STRUCT(MatchResults::CrateReward, (), (crateKey, crateSlot))
BOOST_DESCRIBE_STRUCT(MatchResults::TournamentData, (),
                      (tournamentId, tournamentScore, tournamentScoreChange, tournamentRecord, tournamentRecordChange))
BOOST_DESCRIBE_STRUCT(MatchResults::BatTournamentData, (), (batId, batRewardBonus, bonusCoins, rewardGroup))
BOOST_DESCRIBE_STRUCT(MatchResults, (),
                      (opponent, rewards, matchDivisionIndex, matchWinCrateReward, bonusRewardOffer, regainTrophyOffer,
                       popularGearOffer, matchUID, matchType, boostsWinRate, tournamentData, opTournamentData,
                       batTournamentData, challengeCoins, medals, teamLevelChange, PendingRewardId, xpGained,
                       opXpGained))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::MatchResults>();
