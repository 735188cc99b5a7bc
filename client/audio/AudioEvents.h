#pragma once

#include "client/audio/FMODEventWrapper.h"
#include "engine/core/Object.h"

namespace Vantor {

// The base of the tables of sound events. Tuning makes the one of each; no file holds it.
class AudioEvents : public Asset {
protected:
    using Sound = FMODEventWrapper;
    using RandomLine = FMODRandomProgrammerEventWrapper;
};

} // namespace Vantor
