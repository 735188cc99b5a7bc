/*
 * Registers the component class, whose whole code stands in its header.
 */
#include "client/ui/crates/CardPackContents.h"

#include "engine/core/RegisterClass.h"

REGISTER_CLASS(CardPackContents);
