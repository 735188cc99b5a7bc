#pragma once

#include "tests/support/Stage.h"

// What the player does in the store's own sheet, once a screen has asked for money. For other endings set
// Local<Purchasing::LocalAppStore>().payment first (platform/purchasing/LocalAppStore.h).

inline void PayInTheSheet(engine::Stage& game, engine::Stage::Where where = engine::Stage::Where::current())
{
    game.Tap("#payButton", where);
}

// The game then shows its dialog "The purchase was not completed", which has an "OK".
inline void CancelInTheSheet(engine::Stage& game, engine::Stage::Where where = engine::Stage::Where::current())
{
    game.Tap("#cancelPaymentButton", where);
}
