/*
 * Declares season pass commands. The two grants send a ticket count and answer the id of a pending
 * reward, not the reward itself; the rest carry no data and only name the script they run.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/commands/BaseCommand.h"

namespace GameServer::CommandApi::SeasonPassCommands {

struct GrantSeasonPassFreeReward : BaseCommand {
    // What the tier takes.
    int tickets = 0;

    PendingRewardId Execute() const;
};

struct GrantSeasonPassPremiumReward : BaseCommand {
    int tickets = 0;

    PendingRewardId Execute() const;
};

struct AttemptUpdateSeasonPass : PlainCommand<"Command_AttemptUpdateSeasonPass"> {};
// The script's name differs from the type's here; making them match would call another script.
struct PurchaseSkipTier : PlainCommand<"Command_PurchaseNextSeasonTier"> {};
struct SeasonPassShown : PlainCommand<"Command_SeasonPassShown"> {};
struct SetSeenSalaryCapDrop : PlainCommand<"Command_SetSeenSalaryCapDrop"> {};
struct DEBUG_ForceUpdateSeasonPass : PlainCommand<"Command_DEBUG_ForceUpdateSeasonPass"> {};
struct DEBUG_PurchaseSeasonPass : PlainCommand<"Command_DEBUG_PurchaseSeasonPass"> {};
struct DEBUG_ForceCompleteAllSeasonPassChallenges : PlainCommand<"Command_DEBUG_ForceCompleteAllSeasonPassChallenges"> {
};

} // namespace GameServer::CommandApi::SeasonPassCommands
