#pragma once

#include "kit/core/Game.h"

// Club mates ask each other for copies of cards.
namespace kit {

// Mates give to the player's request one after the other. Now and then a few ask for cards and say a word.
void AdvanceDonations(Game&);

} // namespace kit
