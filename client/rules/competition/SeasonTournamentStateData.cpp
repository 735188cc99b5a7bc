#include "client/rules/competition/SeasonTournamentStateData.h"

template const engine::Type& engine::TypeOf<GameServer::SeasonTournamentStateData>();
