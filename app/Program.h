#pragma once

#include "app/Options.h"

namespace app {

// One run of the game, from the first scene to the quit. Answers the exit code, and throws when it cannot start.
int Run(const Options&);

} // namespace app
