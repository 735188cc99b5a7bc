#include "client/rules/core/commands/EventRewardsCommands.h"

#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi::EventRewardsCommands {

REGISTER_COMMAND(AttemptUpdateEventRewards);

DEFINE_COMMAND(OpenEventRewardCrate, "Command_OpenEventRewardCrate", pullCount);

} // namespace GameServer::CommandApi::EventRewardsCommands
