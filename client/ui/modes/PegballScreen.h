/*
 * Showing the screen only calls NotYetBuilt; the flag is ignored.
 */
#pragma once

#include "client/common/NotYetBuilt.h"

// The minigame.
class PegballScreen {
public:
    static void Show(bool /*debug*/) { NotYetBuilt("PegballScreen.Show"); }
};
