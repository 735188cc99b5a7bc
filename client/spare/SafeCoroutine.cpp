/*
 * Starts routines on one runner shared by the whole object, so stopping all through one component
 * also ends those its siblings started.
 */
#include "client/spare/SafeCoroutine.h"

#include "engine/core/RegisterClass.h"

REGISTER_CLASS(SafeCoroutine);

SafeCoroutine::Coroutine SafeCoroutine::StartCoroutine(Ref<Component> behaviour, Routine routine)
{
    return behaviour->Owner()->GetOrAddComponent<SafeCoroutine>()->StartRoutine(std::move(routine));
}

void SafeCoroutine::StopCoroutine(Ref<Component> behaviour, const Coroutine& coroutine)
{
    // Only looks for a runner and adds none.
    if (behaviour->GetComponent<SafeCoroutine>())
        coroutine.Stop();
}

void SafeCoroutine::StopAllCoroutines(Ref<Component> behaviour)
{
    if (const Ref<SafeCoroutine> runner = behaviour->GetComponent<SafeCoroutine>())
        runner->StopAllRoutines();
}
