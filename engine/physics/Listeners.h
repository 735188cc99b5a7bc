#pragma once

#include "engine/base/Log.h"
#include "engine/core/Component.h"

namespace engine {

// Tells the object's enabled components that are such listeners, each behind the error border.
template<class Listener, class... Args>
void TellListeners(const Ref<SceneObject>& object, void (Listener::*notice)(const Args&...), const Args&... args)
{
    if (!object)
        return;
    for (const Ref<Listener>& listener : object->GetComponents<Listener>()) {
        const Ref<Component> component = listener.template As<Component>();
        if (component && component->IsActiveAndEnabled())
            Guard([&] { (listener.Get()->*notice)(args...); }, component.Get());
    }
}

} // namespace engine
