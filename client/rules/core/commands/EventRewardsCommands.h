#pragma once

#include "client/Prelude.h"
#include "client/rules/core/commands/BaseCommand.h"

namespace GameServer::CommandApi::EventRewardsCommands {

struct AttemptUpdateEventRewards : PlainCommand<"Command_AttemptUpdateEventRewards"> {};

struct OpenEventRewardCrate : BaseCommand {
    int pullCount = 1;

    void Execute() const;
};

} // namespace GameServer::CommandApi::EventRewardsCommands
