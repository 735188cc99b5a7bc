/*
 * Registers the cosmetics commands and names the script function behind each one that carries
 * values.
 */
#include "client/rules/core/commands/CosmeticsCommands.h"

#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi::CosmeticsCommands {

REGISTER_COMMAND(SetViewedHomeRun);
REGISTER_COMMAND(DEBUG_GrantAllBallTrails);
REGISTER_COMMAND(DEBUG_GrantAllHomeRuns);

// The type goes before the id, the reverse of their order in the struct.
DEFINE_COMMAND(SetActiveCosmetic, "Command_SetActiveCosmetic", cosmetictype, cosmeticId);
DEFINE_COMMAND(SetActiveCosmeticIndex, "Command_SetActiveCosmeticIndex", cosmetictype, cosmeticId, index);
DEFINE_COMMAND(SetActiveHomeRun, "Command_SetActiveHomeRun", homeRun);
DEFINE_COMMAND(SetViewedCosmetic, "Command_SetViewedNewCosmetic", cosmetictype);

} // namespace GameServer::CommandApi::CosmeticsCommands
