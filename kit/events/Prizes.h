#pragma once

#include "kit/shared/Notices.h"

namespace kit {

// One package for the next post. The empty key stands for no prize.
void EnqueueCrate(Game&, Text key);
// Pays this on top of what the match paid, and tells it among the match's rewards.
void AddMatchEarnings(Game&, const MatchEnded&, const Bag&);
// A boss's rewards, in the order in which its falling health reaches them.
std::vector<Node> ByFallingHealth(const Node& rewards);

} // namespace kit
