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
    static void Show() { NotYetBuilt("SeasonPassScreen.Show"); }
};

// Announces a season, and records that it has.
class SeasonPassStartedPopupScreen {
public:
    static void Show() { NotYetBuilt("SeasonPassStartedPopupScreen.Show"); }
};
