#include "client/ui/collection/lineup/BoostTuning.h"

#include "engine/core/RegisterClass.h"

REGISTER_CLASS(BoostTuning);
