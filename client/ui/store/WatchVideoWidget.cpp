/*
 * Registers the widget's class with the engine; the header holds its code.
 */
#include "client/ui/store/WatchVideoWidget.h"

#include "engine/core/RegisterClass.h"

REGISTER_CLASS(WatchVideoWidget);
