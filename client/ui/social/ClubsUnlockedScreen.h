#pragma once

#include "client/common/NotYetBuilt.h"

// Announces that the clubs are open to the player.
class ClubsUnlockedScreen {
public:
    static void Show() { NotYetBuilt("ClubsUnlockedScreen.Show"); }
};
