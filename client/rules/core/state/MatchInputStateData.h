/*
 * Carries what a match was started with: the opponent, the wager, the tournament or event it
 * belongs to, and switches for what the match counts towards.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/OpsTuningType.h"

namespace GameServer {

// The inputs of the match in progress.
struct MatchInputStateData {
    std::string opponentId;
    std::string matchId;
    std::string matchType;
    CurrencyDict wager;
    std::string tournamentId;
    std::string opLeaderboardId;
    int divisionIndex = 0;
    std::string opKey;
    // Stays Invalid until an event's type is set.
    OpsTuningType opType = OpsTuningType::Invalid;
    // This and the switches below start as true, so a match counts in full unless the code that
    // sets it up turns some of them off.
    bool shouldTrackUserStats = true;
    bool shouldTrackPlayerStats = true;
    bool shouldTrackTrophies = true;
    bool shouldTrackMedals = true;
    bool shouldWager = true;
    bool shouldTrackSpecialOffers = true;
    bool shouldTrackMatchwinCrate = true;
    bool shouldTrackHomerunCrate = true;
};
BOOST_DESCRIBE_STRUCT(MatchInputStateData, (),
                      (opponentId, matchId, matchType, wager, tournamentId, opLeaderboardId, divisionIndex, opKey,
                       opType, shouldTrackUserStats, shouldTrackPlayerStats, shouldTrackTrophies, shouldTrackMedals,
                       shouldWager, shouldTrackSpecialOffers, shouldTrackMatchwinCrate, shouldTrackHomerunCrate))

} // namespace GameServer
