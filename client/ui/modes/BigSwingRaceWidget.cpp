/*
 * Registers the widget's class with the engine; the members are defined in the header.
 */
#include "client/ui/modes/BigSwingRaceWidget.h"

#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"

REGISTER_CLASS(BigSwingRaceWidget);
