#pragma once

#include "client/session/GameStateApi.h"
#include "tests/support/GameStage.h"

// What the player has of a currency, as the game's rules tell it.
inline int64_t Balance(std::string_view currency)
{
    return GameStage::State()->Currency().GetBalance(currency);
}
