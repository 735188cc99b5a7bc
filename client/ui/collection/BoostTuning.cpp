/*
 * Registers BoostTuning with the engine; nothing else is defined here.
 */
#include "client/ui/collection/BoostTuning.h"

#include "engine/core/RegisterClass.h"

REGISTER_CLASS(BoostTuning);
