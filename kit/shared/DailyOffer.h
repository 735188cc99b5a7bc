#pragma once

#include "kit/core/Game.h"

#include <optional>

// A bought offer that pays each day. The store sells it, and while it runs crates may wait in line.
namespace kit {

std::optional<Node> FindDailyOffer(const Game&, Text id);
std::optional<Node> RunningDailyOffer(const Game&);
bool HasDailyOffer(const Game&);

} // namespace kit
