#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/competition/EventSchedule.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/Section.h"
#include "client/rules/economy/GrantedRewards.h"
#include "engine/data/TypeOf.h"

#include <ranges>

namespace GameServer {

struct GameModesTuningData {
    struct GameModesThresholds {
        int Points = 0;
        std::string RewardCrateId;
    };

    struct BracketRewards {
        float Percentile = 0;
        Section<GrantedRewards> Rewards;
    };

    struct GameModesNode {
        int DailyFreeEntriesCount = 0;
        int DailyMaxEntriesCount = 0;
        bool EnableLeaderboard = false;
        bool EnableCumulativeScores = false;
        int RewardedVideo = 0;
        CurrencyDict EntryCost;
        CurrencyDict TicketCost;
        std::vector<GameModesThresholds> Thresholds;
        std::vector<std::string> AvailableBats;
        vtDictionary<std::string, CurrencyDict> EventBatSecialPrices;
        vtDictionary<std::string, std::vector<float>> BatBonuses;
        std::vector<GameModesTuningData::BracketRewards> BracketRewards;
    };

    int TokensRequiredForFTUE = 0;
    int RequiredMatches = 0;
    int RequiredTeamLevel = 0;
    std::string UnlockTextId;
    vtDictionary<std::string, GameModesNode> GameModes;
    Section<EventSchedule> Schedule;
    vtDictionary<std::string, std::vector<std::string>> IAPItems;

    std::vector<std::string> Keys() const { return GameModes.Keys(); }
    auto Values() const { return std::views::values(GameModes); }
    bool ContainsKey(std::string_view key) const { return GameModes.Contains(key); }
    const GameModesNode* TryGetValue(std::string_view key) const { return GameModes.Find(key); }
};

BOOST_DESCRIBE_STRUCT(GameModesTuningData::GameModesThresholds, (), (Points, RewardCrateId))
BOOST_DESCRIBE_STRUCT(GameModesTuningData::BracketRewards, (), (Percentile, Rewards))
BOOST_DESCRIBE_STRUCT(GameModesTuningData::GameModesNode, (),
                      (DailyFreeEntriesCount, DailyMaxEntriesCount, EnableLeaderboard, EnableCumulativeScores,
                       RewardedVideo, EntryCost, TicketCost, Thresholds, AvailableBats, EventBatSecialPrices,
                       BatBonuses, BracketRewards))
BOOST_DESCRIBE_STRUCT(GameModesTuningData, (),
                      (TokensRequiredForFTUE, RequiredMatches, RequiredTeamLevel, UnlockTextId, GameModes, Schedule,
                       IAPItems))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::GameModesTuningData>();
