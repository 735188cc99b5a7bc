#pragma once

#include "client/common/NotYetBuilt.h"

// News, friends and the community.
class SocialsPopupScreen {
public:
    enum class TabScreen { News, Friends, Community };

    static void Show(TabScreen) { NotYetBuilt("SocialsPopupScreen.Show"); }
};
