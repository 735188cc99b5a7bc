#pragma once

#include "client/Prelude.h"
#include "client/common/Singleton.h"

// Owns the routines of code that has no scene object. Without an instance, nothing starts and the handle is empty.
class CoroutineManager : public PersistentSingleton<CoroutineManager> {
public:
    static RoutineHandle StartCoroutine(Routine);
    static void StopCoroutine(const RoutineHandle& handle) { handle.Stop(); }
    static void StopAllCoroutines();

    BOOST_DESCRIBE_CLASS(CoroutineManager, (PersistentSingleton<CoroutineManager>), (), (), ())
};
