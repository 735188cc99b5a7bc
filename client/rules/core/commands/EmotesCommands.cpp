#include "client/rules/core/commands/EmotesCommands.h"

#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi::EmotesCommands {

REGISTER_COMMAND(SetViewedNewEmotes);
REGISTER_COMMAND(DEBUG_GrantAllEmotes);

DEFINE_COMMAND(SetActiveEmote, "Command_SetActiveEmote", emote, index);

} // namespace GameServer::CommandApi::EmotesCommands
