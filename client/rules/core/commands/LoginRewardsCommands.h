#pragma once

#include "client/Prelude.h"
#include "client/rules/core/commands/BaseCommand.h"

namespace GameServer::CommandApi::LoginRewardsCommands {

struct AttemptUpdateRewards : PlainCommand<"Command_AttemptUpdateRewards"> {};

// Returns the id of the pending reward.
struct GrantFirstTimeActiveDailyReward : BaseCommand {
    std::string Execute() const;
};

} // namespace GameServer::CommandApi::LoginRewardsCommands
