#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

// Runs routines for all components of its object. Unlike a component's own, they also end when it is only disabled.
class SafeCoroutine : public Component {
public:
    using Coroutine = RoutineHandle;

    // Adds a SafeCoroutine to the behaviour's object if that has none.
    static Coroutine StartCoroutine(Ref<Component> behaviour, Routine);
    static void StopCoroutine(Ref<Component> behaviour, const Coroutine&);
    static void StopAllCoroutines(Ref<Component> behaviour);

private:
    void OnDisable() override { StopAllRoutines(); }

    BOOST_DESCRIBE_CLASS(SafeCoroutine, (Component), (), (), ())
};
