#pragma once

#include "kit/core/Game.h"

namespace kit {

// Nothing runs between two calls, so whoever shows or changes what other teams take part in first lets the time since
// the last call take its course: boards close, prizes arrive, club mates ask and give.
void CatchUp(Game&);

// Its notice, for the events that build on the clubs.
struct CaughtUp {};

} // namespace kit
