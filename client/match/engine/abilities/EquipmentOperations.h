#pragma once

#include "client/Prelude.h"
#include "engine/base/Enum.h"

// What an item of equipment does.
BOOST_DEFINE_ENUM_CLASS(EquipmentOperations, OpponentAbilityActivationChance, FielderSize,
                        SlowDownOpponentPitchEveryPoint, ChanceToScoreTwoPoints, WallShrinkForRestOfInningEveryPoint,
                        FielderGrowForRestOfInningEveryPoint, OpponentAbilityActivationChanceDecreases,
                        DecreaseOpponentWallSize, DecreaseOpponentRampSize, ChanceToRemoveEnemyFielder,
                        AddAHitPlayerAbilityActivationRate, RampItUp1PlayerAbilityActivationRate,
                        RallyCapsPlayerAbilityActivationRate, BattersEyePlayerAbilityActivationRate,
                        CleanUpPlayerAbilityActivationRate, SacrificePlayerAbilityActivationRate,
                        HitIncreasePlayerAbilityActivationRate, GoingDeepPlayerAbilityActivationRate,
                        DownTheLinePlayerAbilityActivationRate, StolenBasesPlayerAbilityActivationRate,
                        EarnMoreClubMedals, EarnMoreCoins, HitIncreaseEveryThirdHit)
