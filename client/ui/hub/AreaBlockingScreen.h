#pragma once

#include "client/Prelude.h"

// The overlay of the guided walk through the menus.
class AreaBlockingScreen {
public:
    // While a step shows, the back key does nothing.
    static inline bool isVisible = false;
};
