#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/CurrencyDict.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

// One day of a track of login rewards.
struct LoginRewardData {
    // Also what a quest, a quest chest, a tier of the season pass or a video gives.
    struct LoginRewards {
        std::string CrateKey;
        vtDictionary<std::string, int> BatRewards;
        CurrencyDict Currency;
        std::vector<std::string> EmoteRewards;
        std::vector<std::string> PortraitRewards;
        std::vector<std::string> HomeRunRewards;
        int SalaryCapIncrease = 0;
        vtDictionary<std::string, int> Boosts;
    };

    int DayIndex = 0;
    std::string DisplayText;
    bool Highlighted = false;
    bool IsAvailable = false;
    bool Claimed = false;
    LoginRewards Rewards;
};

BOOST_DESCRIBE_STRUCT(LoginRewardData::LoginRewards, (),
                      (CrateKey, BatRewards, Currency, EmoteRewards, PortraitRewards, HomeRunRewards, SalaryCapIncrease,
                       Boosts))
BOOST_DESCRIBE_STRUCT(LoginRewardData, (), (DayIndex, DisplayText, Highlighted, IsAvailable, Claimed, Rewards))

} // namespace GameServer
