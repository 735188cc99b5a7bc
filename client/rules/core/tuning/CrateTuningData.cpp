/*
 * Holds the explicit instantiation of TypeOf that the header declares extern.
 */
#include "client/rules/core/tuning/CrateTuningData.h"

template const engine::Type& engine::TypeOf<GameServer::CrateTuningData>();
