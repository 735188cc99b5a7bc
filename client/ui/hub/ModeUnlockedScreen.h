#pragma once

#include "client/common/NotYetBuilt.h"

// Announces that the game modes are open to the player.
class ModeUnlockedScreen {
public:
    static void Show() { NotYetBuilt("ModeUnlockedScreen.Show"); }
};
