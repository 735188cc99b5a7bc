#pragma once

#include "kit/core/Game.h"

namespace kit {

// Members that the player's document must have, as JSON text. A new player gets them, and at each start an older save
// gets those that it lacks: `const Defaults kDefaults{R"({"KitData": {"Bank": {"Balance": 0}}})"};`
struct Defaults {
    explicit Defaults(Text members);
};

void FillDefaults(Game&);

} // namespace kit
