#pragma once

#include "kit/core/Game.h"

namespace kit {

// Puts a line of a clubmate on the message board.
void LetMateSpeak(Game&, const std::string& mate, Random&);

} // namespace kit
