/*
 * Holds the one instantiation that the header declares as extern.
 */
#include "client/rules/competition/SeasonTournamentTuningData.h"

template const engine::Type& engine::TypeOf<GameServer::SeasonTournamentTuningData>();
