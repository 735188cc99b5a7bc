// The field tables of the game modes and the race.

#include "client/rules/core/tuning/GameModesTuningData.h"
#include "client/rules/core/tuning/MetagameTuningData.h"

template const engine::Type& engine::TypeOf<GameServer::GameModesTuningData>();
template const engine::Type& engine::TypeOf<GameServer::MetagameTuningData>();
