#include "client/match/engine/cards/BoostTuning.h"

#include "engine/core/RegisterClass.h"

REGISTER_CLASS(BoostTuning);
