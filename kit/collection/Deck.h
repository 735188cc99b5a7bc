#pragma once

#include "kit/core/Game.h"

namespace kit {

// One card for each field position, the pitcher first.
Ids ActiveDeck(const Game&);
// True for a beginner in the deck whom a better card could replace within the salary cap, and for that card.
bool ShouldSwapBeginner(const Game&, Text card);
// Refuses cards that the player lacks or that stand at the wrong position.
void SetDeck(Game&, const Ids& cards);

} // namespace kit
