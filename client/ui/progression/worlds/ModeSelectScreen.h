#pragma once

#include "client/common/NotYetBuilt.h"

// Where the player chooses what to play.
class ModeSelectScreen {
public:
    static void Show() { NotYetBuilt("ModeSelectScreen.Show"); }
};
