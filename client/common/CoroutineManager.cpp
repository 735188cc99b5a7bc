#include "client/common/CoroutineManager.h"

#include "engine/core/RegisterClass.h"

REGISTER_CLASS(CoroutineManager);

RoutineHandle CoroutineManager::StartCoroutine(Routine routine)
{
    return s_InstanceExists() ? Instance()->StartRoutine(std::move(routine)) : RoutineHandle();
}

void CoroutineManager::StopAllCoroutines()
{
    if (s_InstanceExists())
        Instance()->StopAllRoutines();
}
