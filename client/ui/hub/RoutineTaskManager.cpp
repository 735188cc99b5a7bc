#include "client/ui/hub/RoutineTaskManager.h"

#include "client/common/NotYetBuilt.h"

void RoutineTaskManager::Init()
{
    NotYetBuilt("RoutineTaskManager.Init");
}
