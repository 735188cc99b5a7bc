#pragma once

#include "client/common/NotYetBuilt.h"

#include <cstdint>

// Flies the trophies of a match in, and announces what they have opened.
class WorldUnlockProgressionScreen {
public:
    // The world is -1 when none was reached.
    static void Show(int /*worldUnlocked*/, bool /*modeUnlocked*/, int64_t /*oldTrophyCount*/,
                     int64_t /*newTrophyCount*/)
    {
        NotYetBuilt("WorldUnlockProgressionScreen.Show");
    }
};
