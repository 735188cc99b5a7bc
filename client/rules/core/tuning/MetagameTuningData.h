#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/competition/EventSchedule.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/Section.h"
#include "engine/data/TypeOf.h"

#include <ranges>

namespace GameServer {

struct MetagameTuningData {
    struct MetagameThreshold {
        float Percent = 0;
        float RewardFactor = 0;
    };

    struct MetagameRewards {
        CurrencyDict Currency;
        int Score = 0;
    };

    struct MetagameTier {
        // The target of each challenge.
        vtDictionary<std::string, int> Challenges;
        Section<MetagameRewards> Rewards;
    };

    struct MetagameNode {
        bool EnableLeaderboard = false;
        std::string Icon;
        std::string Title;
        vtDictionary<std::string, std::vector<float>> BatBonuses;
        std::vector<std::string> AvailableBats;
        vtDictionary<std::string, CurrencyDict> EventBatSecialPrices;
        std::vector<MetagameThreshold> RewardThresholds;
        std::vector<MetagameTier> Tiers;
        vtDictionary<std::string, int> ScoreRewards;
    };

    struct MetagameSettings {
        bool Enabled = false;
        int MinGP = 0;
    };

    vtDictionary<std::string, MetagameNode> Metagames;
    Section<EventSchedule> Schedule;
    Section<MetagameSettings> Settings;

    std::vector<std::string> Keys() const { return Metagames.Keys(); }
    auto Values() const { return std::views::values(Metagames); }
    bool ContainsKey(std::string_view key) const { return Metagames.Contains(key); }
    const MetagameNode* TryGetValue(std::string_view key) const { return Metagames.Find(key); }
};

BOOST_DESCRIBE_STRUCT(MetagameTuningData::MetagameThreshold, (), (Percent, RewardFactor))
BOOST_DESCRIBE_STRUCT(MetagameTuningData::MetagameRewards, (), (Currency, Score))
BOOST_DESCRIBE_STRUCT(MetagameTuningData::MetagameTier, (), (Challenges, Rewards))
BOOST_DESCRIBE_STRUCT(MetagameTuningData::MetagameNode, (),
                      (EnableLeaderboard, Icon, Title, BatBonuses, AvailableBats, EventBatSecialPrices,
                       RewardThresholds, Tiers, ScoreRewards))
BOOST_DESCRIBE_STRUCT(MetagameTuningData::MetagameSettings, (), (Enabled, MinGP))
BOOST_DESCRIBE_STRUCT(MetagameTuningData, (), (Metagames, Schedule, Settings))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::MetagameTuningData>();
