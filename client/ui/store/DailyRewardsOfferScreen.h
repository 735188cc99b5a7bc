#pragma once

#include "client/common/NotYetBuilt.h"

// The offers that pay on each day of a run.
class DailyRewardsOfferScreen {
public:
    static void Open() { NotYetBuilt("DailyRewardsOfferScreen.Open"); }
};
