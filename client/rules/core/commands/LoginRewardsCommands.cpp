#include "client/rules/core/commands/LoginRewardsCommands.h"

#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi::LoginRewardsCommands {

REGISTER_COMMAND(AttemptUpdateRewards);

DEFINE_COMMAND(GrantFirstTimeActiveDailyReward, "Command_GrantFirstTimeActiveDailyReward");
DEFINE_COMMAND(GrantActiveDailyReward, "Command_GrantActiveDailyReward");
DEFINE_COMMAND(GrantWeeklyReward, "Command_GrantWeeklyReward", day);

} // namespace GameServer::CommandApi::LoginRewardsCommands
