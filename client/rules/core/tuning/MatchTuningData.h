#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/Section.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct MatchTuningData {
    struct WallConfigData {
        int MaxScoreDiff = 0;
        int MaxLifetimeHits = 0;
        std::vector<std::vector<int>> Walls;
        bool ReverseForLeftHanded = false;
    };

    struct IntroWallDistributionData {
        struct WallDistributionData {
            int Weight = 0;
            std::vector<int> WallIndexes;
        };

        bool Enabled = false;
        int MaxScoreDiff = 0;
        int MatchScoreBoostUp = 0;
        int MatchScoreBoostDown = 0;
        bool ReverseForLeftHanded = false;
        bool BotsUseSameWalls = false;
        bool BotsUseSameWallsWithScore = false;
        std::vector<std::vector<WallDistributionData>> WallDistributions;
    };

    vtDictionary<std::string, int> PointMap;
    std::vector<std::vector<float>> HitRateConversion;
    int InningsPerMatch = 0;
    int NumberOfHitDoors = 0;
    std::vector<int> ExtraInningLoadedBases;
    std::vector<float> ExtraInningHitWallScale;
    Section<WallConfigData> WallConfig;
    Section<IntroWallDistributionData> IntroWallDistribution;
    std::vector<std::vector<int>> WallConfigs;
};

BOOST_DESCRIBE_STRUCT(MatchTuningData::WallConfigData, (), (MaxScoreDiff, MaxLifetimeHits, Walls, ReverseForLeftHanded))
BOOST_DESCRIBE_STRUCT(MatchTuningData::IntroWallDistributionData::WallDistributionData, (), (Weight, WallIndexes))
BOOST_DESCRIBE_STRUCT(MatchTuningData::IntroWallDistributionData, (),
                      (Enabled, MaxScoreDiff, MatchScoreBoostUp, MatchScoreBoostDown, ReverseForLeftHanded,
                       BotsUseSameWalls, BotsUseSameWallsWithScore, WallDistributions))
BOOST_DESCRIBE_STRUCT(MatchTuningData, (),
                      (PointMap, HitRateConversion, InningsPerMatch, NumberOfHitDoors, ExtraInningLoadedBases,
                       ExtraInningHitWallScale, WallConfig, IntroWallDistribution, WallConfigs))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::MatchTuningData>();
