#pragma once

#include "kit/core/Bag.h"
#include "kit/core/Game.h"

// The boss hunt of a whole club: a row of bosses, on which the made-up members work as the event goes by.
namespace kit {

// Refuses a player who is not in the club with which the hunt was entered.
Bag ClubHuntMatchCost(const Game&);
void DamageClubBoss(Game&, int64_t damage);
void ForgetClubHunt(Game&);

} // namespace kit
