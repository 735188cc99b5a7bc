/*
 * Instantiates the type description that the header declares as extern.
 */
#include "client/rules/core/state/TeamLeaderboardData.h"

template const engine::Type& engine::TypeOf<GameServer::TeamLeaderboardData>();
