#pragma once

#include "client/Prelude.h"
#include "client/rules/core/commands/BaseCommand.h"

namespace GameServer::CommandApi::LoginRewardsCommands {

struct AttemptUpdateRewards : PlainCommand<"Command_AttemptUpdateRewards"> {};

struct GrantFirstTimeActiveDailyReward : BaseCommand {
    PendingRewardId Execute() const;
};

struct GrantActiveDailyReward : BaseCommand {
    PendingRewardId Execute() const;
};

struct GrantWeeklyReward : BaseCommand {
    int day = 0;

    PendingRewardId Execute() const;
};

} // namespace GameServer::CommandApi::LoginRewardsCommands
