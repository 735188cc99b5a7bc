#include "client/rules/core/commands/LoginRewardsCommands.h"

#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi::LoginRewardsCommands {

REGISTER_COMMAND(AttemptUpdateRewards);
REGISTER_COMMAND(GrantFirstTimeActiveDailyReward);

std::string GrantFirstTimeActiveDailyReward::Execute() const
{
    return PendingRewardIdOf(Plugin::CallQSDKFunction("Command_GrantFirstTimeActiveDailyReward"));
}

} // namespace GameServer::CommandApi::LoginRewardsCommands
