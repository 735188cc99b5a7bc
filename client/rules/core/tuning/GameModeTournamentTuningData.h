#pragma once

#include "client/Prelude.h"
#include "client/rules/core/tuning/TournamentTuningData.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct GameModeTournamentTuningData : TournamentTuningData {};

BOOST_DESCRIBE_STRUCT(GameModeTournamentTuningData, (TournamentTuningData), ())

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::GameModeTournamentTuningData>();
