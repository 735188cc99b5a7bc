#pragma once

#include "client/session/GameServerManager.h"

// What follows a reveal. A screen that steps in between hands it on, so that it comes once.
using RevealCallback =
    Callback<const std::shared_ptr<GameServerManager::GameStateApi>&, const GameServer::GrantedRewards&>;
