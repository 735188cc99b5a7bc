#pragma once

#include "client/common/NotYetBuilt.h"

class AchievementsScreen {
public:
    static void Show() { NotYetBuilt("AchievementsScreen.Show"); }
};
