/*
 * Holds the tuning of clubs: the cost of creating one, the level that unlocks them, a join
 * cooldown and a reward for the first join.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/Section.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct ClanTuningData {
    struct RewardData {
        CurrencyDict currency;
    };

    // Enabled is separate from Rewards, so a reward can stay in the data while the offer is off.
    struct FirstJoinRewardData {
        bool Enabled = false;
        Section<RewardData> Rewards;
    };

    CurrencyDict CreateCost;
    int ClubFeatureUnlockRequiredXPLevel = 0;
    int64_t JoinRequestCooldown = 0;
    Section<FirstJoinRewardData> IncentivizeFirst;
};

BOOST_DESCRIBE_STRUCT(ClanTuningData::RewardData, (), (currency))
BOOST_DESCRIBE_STRUCT(ClanTuningData::FirstJoinRewardData, (), (Enabled, Rewards))
BOOST_DESCRIBE_STRUCT(ClanTuningData, (),
                      (CreateCost, ClubFeatureUnlockRequiredXPLevel, JoinRequestCooldown, IncentivizeFirst))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::ClanTuningData>();
