#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/BatBonus.h"
#include "engine/core/Object.h"

// One game mode, as its designer describes it. So far only what the start of a match writes.
class GameModeData : public Asset {
public:
    // Of the bat that the player takes into the match.
    std::optional<GameServer::BatBonus> batBonus;
};
