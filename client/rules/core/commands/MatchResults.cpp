#include "client/rules/core/commands/MatchResults.h"

template const engine::Type& engine::TypeOf<GameServer::MatchResults>();
