#pragma once

#include "client/Prelude.h"
#include "client/rules/core/CurrencyDict.h"
#include "engine/base/Ref.h"

class GameModeData;

// What the menus hand to a match. So far only what the session reads and writes.
class PreMatchData {
public:
    // Asks the rules.
    PreMatchData();

    void UpdateMatchUID();

    uint16_t inningsPerMatch = 0;
    // Empty outside of the game modes.
    Ref<GameModeData> gameModeData;
    std::string matchUID;
    GameServer::CurrencyDict matchCost;
};
