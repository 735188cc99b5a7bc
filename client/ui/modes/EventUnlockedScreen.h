#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/session/GameServerManager.h"

// Announces an event, once.
class EventUnlockedScreen {
public:
    static bool AttemptShowEventUnlockedScreen(const std::shared_ptr<GameServerManager::GameStateApi>&,
                                               bool /*forceUnlockedText*/)
    {
        return NotYetBuilt("EventUnlockedScreen.AttemptShowEventUnlockedScreen"), false;
    }
};

// Counts down to the next event.
class EventCountdownPopupScreen {
public:
    static void Show(const std::string& /*title*/) { NotYetBuilt("EventCountdownPopupScreen.Show"); }
};
