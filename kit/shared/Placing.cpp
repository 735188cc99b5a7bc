#include "kit/shared/Placing.h"

#include <algorithm>

namespace kit {

std::string PrizeForPlace(const Node& placeRewards, int64_t rank)
{
    for (const Node& placeAndPrize : placeRewards.Children())
        if (const int64_t place = placeAndPrize[0].Int(); place == -1 || rank <= place)
            return placeAndPrize[1].Text();
    return "";
}

int64_t LeagueLadder::LeagueAfter(int64_t league, int64_t rank) const
{
    const int step = rank <= lastPromotedRank ? 1 : rank > lastSafeRank ? -1 : 0;
    return std::clamp<int64_t>(league + step, 0, topLeague);
}

} // namespace kit
