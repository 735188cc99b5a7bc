/*
 * Names the kinds of pack content and describes them for reflection, so that code can turn a kind
 * into its name and back.
 */
#pragma once

#include "client/Prelude.h"
#include "engine/base/Enum.h"

// The kinds of thing that a pack can hold.
enum class GachaItemType {
    Invalid = -1,
    Currency,
    Cards,
    Bats,
    Equipment,
    Emote,
    Portrait,
    HomeRun,
    BallTrail,
    SalaryCapIncrease,
    ClubMedals,
    MaxDupeCardReward,
    ExchangeRewardCards,
    MaxDupeEquipmentReward,
    ExchangeEquipmentRewards,
    ChoiceCards,
    ChoiceBats,
    Tokens,
    Boost,
};
// A new kind must be listed here as well, since Boost.Describe knows only the names it is given.
BOOST_DESCRIBE_ENUM(GachaItemType, Invalid, Currency, Cards, Bats, Equipment, Emote, Portrait, HomeRun, BallTrail,
                    SalaryCapIncrease, ClubMedals, MaxDupeCardReward, ExchangeRewardCards, MaxDupeEquipmentReward,
                    ExchangeEquipmentRewards, ChoiceCards, ChoiceBats, Tokens, Boost)
