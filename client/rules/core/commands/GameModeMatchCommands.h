#pragma once

#include "client/rules/core/commands/BaseCommand.h"

namespace GameServer::CommandApi {

// A race or derby of the mode that still runs, which was left before its end.
bool HasGameModeMatchInProgress();
// It counts no score.
struct AbandonGameModeMatch : PlainCommand<"Command_AbandonGameModeMatch"> {};

} // namespace GameServer::CommandApi
