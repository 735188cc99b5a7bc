#include "client/common/scenery/EventMap.h"

#include "engine/core/RegisterClass.h"

REGISTER_CLASS(EventMap);
