/*
 * Registers the season pass commands. The plain ones already name their script in their type,
 * while the two grants also get an Execute here that passes their tickets to the script.
 */
#include "client/rules/core/commands/SeasonPassCommands.h"

#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi::SeasonPassCommands {

REGISTER_COMMAND(AttemptUpdateSeasonPass);
REGISTER_COMMAND(PurchaseSkipTier);
REGISTER_COMMAND(SeasonPassShown);
REGISTER_COMMAND(SetSeenSalaryCapDrop);
REGISTER_COMMAND(DEBUG_ForceUpdateSeasonPass);
REGISTER_COMMAND(DEBUG_PurchaseSeasonPass);
REGISTER_COMMAND(DEBUG_ForceCompleteAllSeasonPassChallenges);

DEFINE_COMMAND(GrantSeasonPassFreeReward, "Command_GrantSeasonPassFreeReward", tickets);
DEFINE_COMMAND(GrantSeasonPassPremiumReward, "Command_GrantSeasonPassPremiumReward", tickets);

} // namespace GameServer::CommandApi::SeasonPassCommands
