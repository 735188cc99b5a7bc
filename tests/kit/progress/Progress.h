#pragma once

#include "tests/kit/Kit.h"

namespace kit::test {

// What a command answers when it refuses to leave a reward.
inline const json::value kNoPendingReward{{"pendingRewardId", ""}};

// Claims what the command has left, as the screens do. Answers what the post delivers.
json::value Collect(Kit&, const json::value& commandAnswer);
// Claims what the hub would claim by itself, which must be one entry. Answers what the post delivers.
json::value CollectAtHub(Kit&);
// Without a fee, in the first world.
json::value PlayFreeMatch(Kit&, int64_t scored, int64_t conceded, int64_t homeRuns = 0, std::string_view type = "BOT");
// Up to the pending entry. Answers as a command that leaves one.
json::value BuyProduct(Kit&, std::string_view key);
void Travel(Kit&, int64_t seconds);

} // namespace kit::test
