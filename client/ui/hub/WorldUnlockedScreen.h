#pragma once

#include "client/common/NotYetBuilt.h"

// Presents a world that has just opened.
class WorldUnlockedScreen {
public:
    static void Show() { NotYetBuilt("WorldUnlockedScreen.Show"); }
};
