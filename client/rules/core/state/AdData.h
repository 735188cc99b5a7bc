/*
 * Holds what a player's state keeps about rewarded video ads, with one nested record for rewards
 * after a match and one for a chain of videos. These are plain values without rules of their own.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/CurrencyDict.h"
#include "engine/base/DateTime.h"

namespace GameServer {

struct AdData {
    struct PostMatchRewardData {
        DateTime LastRewardedAdSeen;
        int VideoViewCount = 0;
        CurrencyDict Reward;
        double Multiplier = 0;
    };

    struct ChainVideoRewards {
        DateTime LastRefreshDate;
        std::string ChainRewardId;
    };

    DateTime LastMultipliedRewardedAdSeen;
    int TotalVideoAdsWatched = 0;
    PostMatchRewardData PostMatchRewards;
    ChainVideoRewards ChainRewards;
};
// The fields are listed by hand, so a new one stays out of the description until it is added here.
BOOST_DESCRIBE_STRUCT(AdData::PostMatchRewardData, (), (LastRewardedAdSeen, VideoViewCount, Reward, Multiplier))
BOOST_DESCRIBE_STRUCT(AdData::ChainVideoRewards, (), (LastRefreshDate, ChainRewardId))
BOOST_DESCRIBE_STRUCT(AdData, (), (LastMultipliedRewardedAdSeen, TotalVideoAdsWatched, PostMatchRewards, ChainRewards))

} // namespace GameServer
