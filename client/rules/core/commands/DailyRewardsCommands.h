/*
 * Declares the commands for daily rewards and for the crate queue, where GrantDailyReward alone
 * returns something: the id of a reward still to be claimed.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/commands/BaseCommand.h"

namespace GameServer::CommandApi::DailyRewardsCommands {

struct GrantDailyReward : BaseCommand {
    PendingRewardId Execute() const;
};

struct AddCrateToQueue : BaseCommand {
    int slot_index = 0;

    void Execute() const;
};

struct RemoveCrateFromQueue : BaseCommand {
    int slot_index = 0;

    void Execute() const;
};

struct AttemptUpdateDailyRewards : PlainCommand<"Command_AttemptUpdateDailyRewards"> {};
struct UpdateQueuedCrates : PlainCommand<"Command_UpdateQueuedCrates"> {};
struct DEBUG_ClearDailyRewards : PlainCommand<"Command_DEBUG_ClearDailyRewards"> {};

struct DEBUG_StartDailyRewards : BaseCommand {
    std::string iap_id;

    void Execute() const;
};

// Same field as AddCrateToQueue, but the script function is a separate one.
struct DEBUG_AddCrateToQueue : BaseCommand {
    int slot_index = 0;

    void Execute() const;
};

struct DEBUG_RemoveCrateFromQueue : BaseCommand {
    int slot_index = 0;

    void Execute() const;
};

} // namespace GameServer::CommandApi::DailyRewardsCommands
