/*
 * Holds the tuning of bots as plain data: bat weights, names, levels by trophy count and accuracy
 * changes. There is no logic here, and the switches sit beside the data they go with.
 */
#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct BotsTuningData {
    struct DivisionToLevelBucket {
        // The lower-case spelling is also the name Boost.Describe reports, so renaming a member
        // changes what generic code sees.
        int trophy_bucket = 0;
        std::vector<int> manager_level;
        std::vector<int> card_level;
        std::vector<int> card_level_variance;
    };

    struct BotAccuracyOverrideValue {
        vtDictionary<std::string, float> HitChanceChange;
        float AccuracyOffsetChange = 0;
        float AccuracySpreadChange = 0;
        std::vector<float> SwingChanceChange;
    };

    // Pairs in a list may repeat a weight, as in {10, "a"} and {10, "b"}; a dictionary keyed by
    // weight could not.
    std::vector<std::pair<int, std::string>> EquippedBatWeights;
    std::vector<std::string> PlayerBlacklist;
    std::vector<std::string> DynamicBotNames;
    bool GenerateBotData = false;
    // Starts with a value of 0, which is not the same as an empty optional.
    std::optional<float> EmoteCooldown = 0.0f;
    std::vector<DivisionToLevelBucket> TrophyCountToManagerLevelMapping;
    bool ShouldDoTrophyToManagerLevelMapping = false;
    vtDictionary<std::string, vtDictionary<std::string, BotAccuracyOverrideValue>> BotAccuracyOverride;
};

BOOST_DESCRIBE_STRUCT(BotsTuningData::DivisionToLevelBucket, (),
                      (trophy_bucket, manager_level, card_level, card_level_variance))
BOOST_DESCRIBE_STRUCT(BotsTuningData::BotAccuracyOverrideValue, (),
                      (HitChanceChange, AccuracyOffsetChange, AccuracySpreadChange, SwingChanceChange))
BOOST_DESCRIBE_STRUCT(BotsTuningData, (),
                      (EquippedBatWeights, PlayerBlacklist, DynamicBotNames, GenerateBotData, EmoteCooldown,
                       TrophyCountToManagerLevelMapping, ShouldDoTrophyToManagerLevelMapping, BotAccuracyOverride))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::BotsTuningData>();
