#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/Section.h"
#include "engine/base/TimeSpan.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct BossHunt {
    struct VideoData {
        bool IsActive = false;
        int BoostDamageAmount = 0;
        std::string TitleText;
        std::string DescriptionText;
        std::string DetailsText;
        std::string WatchButtonText;
        TimeSpan TimePerVideo;
        TimeSpan MaxBoostTime;
    };

    struct BossHuntGameplayData {
        int BossHealth = 0;
        int BaseBatDamage = 0;
        std::string Pitcher;
        int PitcherLevel = 0;
        vtDictionary<std::string, int> BatBonuses;
    };

    struct BossHuntRewardData {
        // The reward is earned when the boss has this much left.
        int BossHealth = 0;
        std::string RewardCrate;
    };

    struct BossHuntDifficultyData {
        int RequiredTeamLevel = 0;
        // When given, these two take the place of the event's.
        std::string Pitcher;
        std::optional<int> PitcherLevel;
        CurrencyDict EntryCost;
        std::vector<BossHuntRewardData> Rewards;
    };

    struct BossHuntData {
        bool ShowEventUnlocked = false;
        std::string VisualKey;
        Section<BossHuntGameplayData> GameplayData;
        vtDictionary<std::string, BossHuntDifficultyData> Difficulties;
    };

    Section<VideoData> VideoBoostData;
    vtDictionary<std::string, BossHuntData> BossHunts;
};

BOOST_DESCRIBE_STRUCT(BossHunt::VideoData, (),
                      (IsActive, BoostDamageAmount, TitleText, DescriptionText, DetailsText, WatchButtonText,
                       TimePerVideo, MaxBoostTime))
BOOST_DESCRIBE_STRUCT(BossHunt::BossHuntGameplayData, (),
                      (BossHealth, BaseBatDamage, Pitcher, PitcherLevel, BatBonuses))
BOOST_DESCRIBE_STRUCT(BossHunt::BossHuntRewardData, (), (BossHealth, RewardCrate))
BOOST_DESCRIBE_STRUCT(BossHunt::BossHuntDifficultyData, (),
                      (RequiredTeamLevel, Pitcher, PitcherLevel, EntryCost, Rewards))
BOOST_DESCRIBE_STRUCT(BossHunt::BossHuntData, (), (ShowEventUnlocked, VisualKey, GameplayData, Difficulties))
BOOST_DESCRIBE_STRUCT(BossHunt, (), (VideoBoostData, BossHunts))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::BossHunt>();
