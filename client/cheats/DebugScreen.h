#pragma once

#include "client/Prelude.h"

// The developers' way into a match. So far only what a match leaves for it.
class DebugScreen {
public:
    static inline bool DebugMatchEndWin = false;
};
