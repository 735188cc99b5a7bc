#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/Section.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct MinigamesTuningData {
    struct Reward {
        std::string type;
        std::string item;
        int amount = 0;
        int weight = 0;
        float size = 1;
    };

    struct PrizeWheelMinigameData {
        std::vector<Reward> Rewards;
    };

    struct PegballMinigameData {
        bool Enabled = false;
        int MaxFreeGamesPerDay = 0;
        int MaxGamesPerDay = 0;
        vtDictionary<std::string, float> HitBonusFactors;
        int Targets = 0;
        std::vector<int64_t> Pegs;
        float PegSpeed = 0;
        float MinPegDelay = 0;
        float MaxPegDelay = 0;
        float MinPegHeight = 0;
        float MaxPegHeight = 0;
        float MinPegBounceAngle = 0;
        float MaxPegBounceAngle = 0;
        float PegPlacementJitter = 0;
        float MinPegPlacementDistance = 0;
        float MaxPegPlacementAngle = 0;
        float PegCircularization = 0;
        float TargetSpeed = 0;
        float ArrowSpeed = 0;
        float BallSpeed = 0;
        float MaxArrowAngle = 0;
        bool UseSizes = false;
        std::vector<Reward> Rewards;
    };

    Section<PrizeWheelMinigameData> PrizeWheel;
    Section<PegballMinigameData> Pegball;
};

BOOST_DESCRIBE_STRUCT(MinigamesTuningData::Reward, (), (type, item, amount, weight, size))
BOOST_DESCRIBE_STRUCT(MinigamesTuningData::PrizeWheelMinigameData, (), (Rewards))
BOOST_DESCRIBE_STRUCT(MinigamesTuningData::PegballMinigameData, (),
                      (Enabled, MaxFreeGamesPerDay, MaxGamesPerDay, HitBonusFactors, Targets, Pegs, PegSpeed,
                       MinPegDelay, MaxPegDelay, MinPegHeight, MaxPegHeight, MinPegBounceAngle, MaxPegBounceAngle,
                       PegPlacementJitter, MinPegPlacementDistance, MaxPegPlacementAngle, PegCircularization,
                       TargetSpeed, ArrowSpeed, BallSpeed, MaxArrowAngle, UseSizes, Rewards))
BOOST_DESCRIBE_STRUCT(MinigamesTuningData, (), (PrizeWheel, Pegball))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::MinigamesTuningData>();
