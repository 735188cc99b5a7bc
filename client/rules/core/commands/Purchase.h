#pragma once

#include "client/Prelude.h"
#include "client/rules/economy/GrantedRewards.h"

namespace GameServer {

// The result of buying something for the game's own currencies.
struct Purchase {
    // None when the purchase was refused.
    std::optional<GrantedRewards> reward;
    CurrencyDict cost;
};

} // namespace GameServer
