/*
 * Holds the explicit instantiation that the header declares as extern.
 */
#include "client/rules/core/state/ClubAttribute.h"

template const engine::Type& engine::TypeOf<GameServer::ClubAttribute>();
