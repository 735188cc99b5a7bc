#pragma once

#include "kit/core/Bag.h"
#include "kit/core/Game.h"

namespace kit {

// What one purchase of a rotating offer gives and costs.
struct CardOffer {
    int64_t amount;
    Bag cost;
};

// Whether the id is among the rotating offers, sold out or not.
bool IsOnShelf(const Game&, Text id);
// Lowers the stock of the offer of this card, bat, equipment or boost, or refuses. Paying is left to the caller.
CardOffer TakeCardOffer(Game&, Text id);

// Whether the player can still have his first bats of this kind for nothing.
bool IsFreeBat(const Game&, Text bat);

// How often the store's free item can still be claimed for a video.
int64_t FreeItemVideoClaimsLeft(const Game&);

} // namespace kit
