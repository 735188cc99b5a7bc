/*
 * Describes achievements as tuning data: a list of active ones and a dictionary of their details,
 * each with a list of steps that pair a requirement with rewards. Nothing is computed here;
 * Boost.Describe exposes the members to generic code.
 */
#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/CurrencyDict.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct AchievementsTuningData {
    struct AchievementProgress {
        int Requirement = 0;
        CurrencyDict Rewards;
    };

    struct AchievementData {
        std::string VisualKey;
        std::string AchievementType;
        std::string AchievementKey;
        // A list, so one achievement can have several steps, each with its own requirement and
        // rewards.
        std::vector<AchievementProgress> Progress;
    };

    std::vector<std::string> ActiveAchievements;
    vtDictionary<std::string, AchievementData> Items;
};

BOOST_DESCRIBE_STRUCT(AchievementsTuningData::AchievementProgress, (), (Requirement, Rewards))
BOOST_DESCRIBE_STRUCT(AchievementsTuningData::AchievementData, (),
                      (VisualKey, AchievementType, AchievementKey, Progress))
BOOST_DESCRIBE_STRUCT(AchievementsTuningData, (), (ActiveAchievements, Items))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::AchievementsTuningData>();
