#pragma once

#include "kit/core/Game.h"
#include "kit/shared/Rewards.h"

// A live command pays and draws at once, but the client expects its rewards in the answer to the next post. They wait
// in the save, so a kill in between neither loses nor doubles them.
namespace kit {

// Each call makes one package of a post that answers packages.
void Enqueue(Game&, Rewards);
// For rewards that have been granted already: the next post for one of these reasons answers them again.
void RepeatAnswer(Game&, const json::object& answer, const Ids& reasons);

// Queued rewards are numbered, so that a post takes only those that came before it.
int64_t LastQueued(const Game&);
std::vector<Rewards> TakeQueued(Game&, int64_t last);
json::object DeliverQueue(Game&, Text reason, int64_t last);

} // namespace kit
