// The field tables of the operated events.

#include "client/rules/competition/BatTournament.h"
#include "client/rules/competition/BossHunt.h"
#include "client/rules/core/tuning/EliminationTournamentTuningData.h"
#include "client/rules/core/tuning/OpScheduleTuningData.h"

// BatTournament and BossHunt have their headers in the competition folder rather than with the
// tuning, but they are sections of TuningData just like the other two.
template const engine::Type& engine::TypeOf<GameServer::BatTournament>();
template const engine::Type& engine::TypeOf<GameServer::BossHunt>();
template const engine::Type& engine::TypeOf<GameServer::EliminationTournamentTuningData>();
template const engine::Type& engine::TypeOf<GameServer::OpScheduleTuningData>();
