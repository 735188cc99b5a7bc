#pragma once

#include "kit/core/Game.h"
#include "kit/shared/Rewards.h"

namespace kit {

// {"pulls", "items": [{"item", "type", "chance", "amount", "rarity", "featured", "active"}]}. A pool with the key of a
// crate takes the place of that crate's contents.
Node GachaPool(const Game&, Text id);
// The active items whose chance is 1 or more. Each takes one pull, and the other items share the rest.
std::vector<Node> GuaranteedItems(const Node& pool);
// The item is {"type", "item", "amount"}, whose amount may be a range to draw from.
void AddGachaItem(Rewards&, const Node& item, Random&);
Rewards DrawGacha(Game&, Text id);

} // namespace kit
