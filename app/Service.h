#pragma once

#include "app/Options.h"

namespace app {

// Runs the match service in place of the game, until its seconds are up or the process is ended.
void Serve(const Options&);
// Tells the kit, before it starts, which service to play through. Throws for an address that cannot be one.
void NameService(const Options&);

} // namespace app
