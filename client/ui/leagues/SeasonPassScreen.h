/*
 * Offers the entry point for buying the season pass, which ignores the state and reports its name
 * to NotYetBuilt.
 */
#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/session/GameServerManager.h"

// The season's track of rewards.
class SeasonPassScreen {
public:
    static void OpenSeasonPassPurchaseScreen(const std::shared_ptr<GameServerManager::GameStateApi>&)
    {
        NotYetBuilt("SeasonPassScreen.OpenSeasonPassPurchaseScreen");
    }
};
