/*
 * Registers the component with the engine; the header holds its behaviour.
 */
#include "client/spare/EventMap.h"

#include "engine/core/RegisterClass.h"

REGISTER_CLASS(EventMap);
