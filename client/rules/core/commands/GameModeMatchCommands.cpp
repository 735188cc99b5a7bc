#include "client/rules/core/commands/GameModeMatchCommands.h"

#include "client/rules/core/Registry.h"
#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi {

REGISTER_COMMAND(AbandonGameModeMatch);

bool HasGameModeMatchInProgress()
{
    return Registry::game_modes_manager.Call("has_game_mode_match_in_progress").GetBool();
}

} // namespace GameServer::CommandApi
