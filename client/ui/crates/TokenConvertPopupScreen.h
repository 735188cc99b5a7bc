#pragma once

#include "client/rules/economy/GrantedRewards.h"
#include "client/ui/crates/RevealCallback.h"
#include "client/ui/framework/GameMenu.h"

// The player spends the card tokens of one rarity as duplicates of cards, then those of the next rarity.
class TokenConvertPopupScreen : public GamePopup<TokenConvertPopupScreen> {
public:
    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;

    // True when it has opened, and so owes the callback, which gets the rewards. A caller without any passes {}.
    static bool AttemptToShowTokenConversion(const GameState&, const GameServer::GrantedRewards&,
                                             const RevealCallback& onScreenClosed);

private:
    BOOST_DESCRIBE_CLASS(TokenConvertPopupScreen, (GamePopup), (), (), ())
};
