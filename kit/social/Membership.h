#pragma once

#include "kit/core/Game.h"

// Founding, joining, leading and leaving a club. The reason of a refusal is the error code that the client looks up.
namespace kit {

// A club that the player owns draws applicants, and a player without a club is invited by the closed ones.
void RecruitForClubs(Game&);

} // namespace kit
