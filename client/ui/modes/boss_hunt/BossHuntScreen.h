#pragma once

#include "client/common/NotYetBuilt.h"

// The front of the boss hunt.
class BossHuntScreen {
public:
    static void Show() { NotYetBuilt("BossHuntScreen.Show"); }
};
