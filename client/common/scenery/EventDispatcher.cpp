#include "client/common/scenery/EventDispatcher.h"

#include "engine/core/RegisterClass.h"

REGISTER_CLASS(EventDispatcher);
