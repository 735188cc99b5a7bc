/*
 * Registers the club and inbox commands and ties those that carry values to their script
 * functions.
 */
#include "client/rules/core/commands/ClubCommands.h"

#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi::Club {

REGISTER_COMMAND(SkipClanDonationTimeout);
REGISTER_COMMAND(DeductClubCreationCost);

// Card first, then team: the values go to the script in the order listed.
DEFINE_COMMAND(ClubDonateCard, "Command_ClubDonateCard", CardId, requestTeamId);
DEFINE_COMMAND(UpdateClubContributionLastViewed, "Command_UpdateClubContributionLastViewed", current_league);
DEFINE_COMMAND(UpdateClubLeaderboardLastViewed, "Command_UpdateClubLeaderboardLastViewed", current_league);
DEFINE_COMMAND(InboxReadMsg, "Command_InboxReadMsg", messageId);
// Shares its script function with InboxReadMsg; of the two, only this class hands the granted
// rewards back.
DEFINE_COMMAND(InboxReadMsgGrantedRewards, "Command_InboxReadMsg", messageId);
DEFINE_COMMAND(InboxReadMsgInHub, "Command_InboxReadMsgInHub", messageId);
DEFINE_COMMAND(InboxReadMsgNoRewards, "Command_InboxReadMsgNoRewards", messageId);
DEFINE_COMMAND(Debug_SetClanDivision, "Command_Debug_SetClanDivision", division);

} // namespace GameServer::CommandApi::Club
