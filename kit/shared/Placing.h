#pragma once

#include "kit/core/Node.h"

// What a final rank brings, on every kind of leaderboard.
namespace kit {

// From pairs of the last place that gets a crate, or -1 for all the rest, and its key. "" for none.
std::string PrizeForPlace(const Node& placeRewards, int64_t rank);

struct LeagueLadder {
    int64_t lastPromotedRank;
    int64_t lastSafeRank;
    int64_t topLeague;

    int64_t LeagueAfter(int64_t league, int64_t rank) const;
};

} // namespace kit
