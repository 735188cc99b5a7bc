#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/ui/crates/RevealCallback.h"

// Offers one more crate for a video, and then goes on with the callback.
class AdBonusCrateScreen {
public:
    static void Show(RevealCallback onScreenClosed, const std::shared_ptr<GameServerManager::GameStateApi>& gamestate,
                     const GameServer::GrantedRewards& rewards)
    {
        NotYetBuilt("AdBonusCrateScreen.Show");
        onScreenClosed(gamestate, rewards);
    }
};
