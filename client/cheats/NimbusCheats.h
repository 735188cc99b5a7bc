#pragma once

#include "client/Prelude.h"
#include "engine/base/Event.h"

class NimbusCheats {
public:
    // For a cheat that only takes effect with a full reboot.
    static inline Event<> ForceRebootHandler;
};
