/*
 * Holds one flag, false by default, that tells whether the season pass was purchased.
 */
#pragma once

#include "client/Prelude.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct SeasonPassStateData {
    bool SeasonPassPurchased = false;

    bool HasPurchasedSeasonPass() const { return SeasonPassPurchased; }
};
BOOST_DESCRIBE_STRUCT(SeasonPassStateData, (), (SeasonPassPurchased))

} // namespace GameServer
