#pragma once

#include "client/common/NotYetBuilt.h"

// The rewards for coming back, and for watching videos.
class DailyLoginRewardsScreen {
public:
    enum class TabScreen { VideoRewards, Day7LoginRewards, DailyLogin, Day1Goals };

    static void Show(TabScreen) { NotYetBuilt("DailyLoginRewardsScreen.Show"); }
};
