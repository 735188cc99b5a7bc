/*
 * Registers the daily reward and crate queue commands and links those not built on PlainCommand to
 * their script functions.
 */
#include "client/rules/core/commands/DailyRewardsCommands.h"

#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi::DailyRewardsCommands {

REGISTER_COMMAND(AttemptUpdateDailyRewards);
REGISTER_COMMAND(UpdateQueuedCrates);
REGISTER_COMMAND(DEBUG_ClearDailyRewards);

// Has no values but does return an id, so it cannot be a PlainCommand, whose Execute returns
// nothing.
DEFINE_COMMAND(GrantDailyReward, "Command_GrantDailyReward");
DEFINE_COMMAND(AddCrateToQueue, "Command_AddCrateToQueue", slot_index);
DEFINE_COMMAND(RemoveCrateFromQueue, "Command_RemoveCrateFromQueue", slot_index);
DEFINE_COMMAND(DEBUG_StartDailyRewards, "Command_DEBUG_StartDailyRewards", iap_id);
DEFINE_COMMAND(DEBUG_AddCrateToQueue, "Command_DEBUG_AddCrateToQueue", slot_index);
DEFINE_COMMAND(DEBUG_RemoveCrateFromQueue, "Command_DEBUG_RemoveCrateFromQueue", slot_index);

} // namespace GameServer::CommandApi::DailyRewardsCommands
