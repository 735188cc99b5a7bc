#pragma once

#include "client/audio/FMODEventWrapper.h"
#include "engine/core/Object.h"

namespace Vantor {

// The base of the tables of sound events. Code builds them, with CreateAsset; no file holds one.
class AudioEvents : public Asset {
protected:
    using Sound = FMODEventWrapper;
    using RandomLine = FMODRandomProgrammerEventWrapper;
};

} // namespace Vantor
