#include "client/rules/core/tuning/GameTuningData.h"

template const engine::Type& engine::TypeOf<GameServer::GameTuningData>();
