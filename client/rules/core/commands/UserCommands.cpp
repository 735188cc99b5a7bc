/*
 * Registers the commands for user settings. Each setter passes its one field to its kit script,
 * and the two plain commands need no Execute here because their type already names the script.
 */
#include "client/rules/core/commands/UserCommands.h"

#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi::UserCommands {

REGISTER_COMMAND(SetViewedNewProfilePortraits);
REGISTER_COMMAND(DEBUG_GrantAllPortraitFrames);

DEFINE_COMMAND(SetAllowPushNotifications, "Command_SetAllowPushNotifications", allow);
DEFINE_COMMAND(SetBlockingTutorialProgress, "Command_SetBlockingTutorialProgress", progress);
DEFINE_COMMAND(SetProfilePicture, "Command_SetProfilePicture", profilePicture);
DEFINE_COMMAND(SetProfilePortrait, "Command_SetProfilePortrait", profilePortrait);

} // namespace GameServer::CommandApi::UserCommands
