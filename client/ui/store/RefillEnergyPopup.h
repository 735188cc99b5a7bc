#pragma once

#include "client/common/NotYetBuilt.h"

// Offers energy for gems or a video.
class RefillEnergyPopup {
public:
    static void Show() { NotYetBuilt("RefillEnergyPopup.Show"); }
};
